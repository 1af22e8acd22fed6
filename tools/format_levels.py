#!/usr/bin/env python3
"""Lays out level data: format_levels.py [FILE...] writes the given files anew, without any all scenes and templates.

A component becomes a key of its object, unless there are two of its type. What fits on a line stands on one."""
import json
import pathlib
import sys

WIDTH = 120
DATA = pathlib.Path(__file__).resolve().parent.parent / 'data'


class Number(float):
    """Keeps the digits that were written."""
    def __new__(cls, text):
        number = super().__new__(cls, text)
        number.text = text
        return number


def shorten(thing):
    if not isinstance(thing, dict):
        return thing
    template = thing.get('template', '')
    if template.startswith('templates/') and template.endswith('.json'):
        thing['template'] = template[len('templates/'):-len('.json')]
    components = thing.get('components')
    if components is not None:
        types = [component.get('type') for component in components]
        if len(set(types)) == len(types) and all(types):
            inline = {c['type']: {k: v for k, v in c.items() if k != 'type'} for c in components}
            thing = {k: v for key, value in thing.items() for k, v in (inline if key == 'components' else {key: value}).items()}
    if 'children' in thing:
        thing['children'] = [shorten(child) for child in thing['children']]
    return thing


def line(value):
    if isinstance(value, Number):
        return value.text
    if isinstance(value, dict):
        return '{' + ', '.join(f'{line(k)}: {line(v)}' for k, v in value.items()) + '}'
    if isinstance(value, list):
        return '[' + ', '.join(map(line, value)) + ']'
    return json.dumps(value, ensure_ascii=False)


def lay_out(value, indent, prefix=''):
    """The value after `prefix`; as many of its parts on each line as fit."""
    short = prefix + line(value)
    is_list_of_objects = isinstance(value, list) and prefix.startswith(('"objects"', '"children"')) and value
    if not isinstance(value, (dict, list)) or (indent + len(short) < WIDTH and not is_list_of_objects):
        return short
    pairs = value.items() if isinstance(value, dict) else ((None, part) for part in value)
    lines, packed = [], False
    for key, part in pairs:
        text = lay_out(part, indent + 2, '' if key is None else line(key) + ': ')
        fits = packed and '\n' not in text and not (is_list_of_objects or isinstance(part, dict))
        if fits and indent + 2 + len(lines[-1]) + len(text) + 3 <= WIDTH:
            lines[-1] += ', ' + text
        else:
            lines.append(text)
        packed = '\n' not in text and not isinstance(part, dict)
    pad = ' ' * (indent + 2)
    body = ',\n'.join(pad + entry for entry in lines)
    opening, closing = '{}' if isinstance(value, dict) else '[]'
    return f'{prefix}{opening}\n{body}\n{" " * indent}{closing}'


def main():
    files = [pathlib.Path(name) for name in sys.argv[1:]] or [
        *(DATA / 'scenes').glob('*.json'), *(DATA / 'templates').rglob('*.json')]
    for path in files:
        before = path.read_text()
        data = json.loads(before, parse_float=Number)
        if 'objects' not in data:
            continue
        data['objects'] = [shorten(thing) for thing in data['objects']]
        after = lay_out(data, 0) + '\n'
        if after != before:
            path.write_text(after)
            print(path.name)


if __name__ == '__main__':
    main()
