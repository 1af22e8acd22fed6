/*
 * Moves values between JSON and C++ objects, guided by the list of fields of each class. FIELDS
 * puts types into a registry during static initialisation, and lookups by name search it later.
 * TypeInfo::Read finds the field for a key and hands the value to that field's ValueType, which
 * comes back to the helpers here for nested records, numbers, enums and references. Errors leave
 * through ReadContext::Fail, which names the steps open at that moment. The caches at the end hold
 * assets and shared records weakly, so that their users own them.
 */
#include "platform/data/Fields.h"

#include <algorithm>
#include <unordered_map>

#include "platform/World.h"
#include "platform/data/AllTypes.h"
#include "platform/data/Operations.h"
#include "platform/data/Words.h"
#include "platform/scene/Runtime.h"
#include "platform/scene/Scene.h"
#include "platform/system/Log.h"

namespace platform {

// The steps "Lamp", "m_Targets" and "[2]" give "Lamp, m_Targets[2]: " before the message; an
// item's place joins its list without a comma.
void ReadContext::Fail(const std::string& what) const {
  std::string place;
  for (const std::string& step : m_Path) {
    if (!place.empty() && step[0] != '[') place += ", ";
    place += step;
  }
  throw DataError(place + ": " + what);
}

// --- types by name -----------------------------------------------------------------------------------------------

namespace {
// Both maps point at types without owning them. FIELDS keeps those as statics, so the pointers
// stay good.
struct Registry {
  std::unordered_map<std::string_view, const TypeInfo*> types;
  std::unordered_map<const TypeInfo*, std::vector<Operation>> operations;
};
// Built on the first call, because FIELDS registers from the static initialisers of several source
// files, whose order among each other is not fixed.
Registry& TheRegistry() {
  static Registry registry;
  return registry;
}
}  // namespace

const TypeInfo* FindType(std::string_view name) {
  auto it = TheRegistry().types.find(name);
  return it == TheRegistry().types.end() ? nullptr : it->second;
}

std::vector<const TypeInfo*> AllTypes() {
  std::vector<const TypeInfo*> all;
  for (const auto& [name, type] : TheRegistry().types) all.push_back(type);
  // The hash map has no dependable order, so the list is sorted by name.
  std::ranges::sort(all, {}, [](const TypeInfo* type) { return std::string_view(type->name); });
  return all;
}

const TypeInfo& detail::RegisterType(const TypeInfo& type) {
  // Where two types share a name, emplace keeps the first.
  TheRegistry().types.emplace(type.name, &type);
  return type;
}

void detail::RegisterOperations(const TypeInfo& type, std::initializer_list<Operation> operations) {
  // Appends, so one type may register its operations in several calls.
  auto& list = TheRegistry().operations[&type];
  list.insert(list.end(), operations.begin(), operations.end());
}

// Walks from the type to its bases and gives the nearest operation that takes the arguments. If
// the name exists but nothing takes them, the first of that name comes back, so a result does not
// prove a fit; Callback::Check asks `takes` again for that reason.
const Operation* FindOperation(const TypeInfo& of, std::string_view name, std::span<const Argument> arguments) {
  const auto& all = TheRegistry().operations;
  const Operation* first = nullptr;
  for (const TypeInfo* type = &of; type; type = type->base) {
    auto it = all.find(type);
    if (it == all.end()) continue;
    for (const Operation& o : it->second) {
      if (name != o.name) continue;
      if (o.takes(arguments)) return &o;
      if (!first) first = &o;
    }
  }
  return first;
}

// --- reading, writing, copying -------------------------------------------------------------------------------------

const Field* TypeInfo::FindField(std::string_view field) const {
  const Field* like = nullptr;   // but for upper and lower case; two fields may differ in nothing else
  for (const TypeInfo* type = this; type; type = type->base)
    for (const Field& f : type->fields) {
      // An exact name in a base beats a near one in the derived class, so the near one waits until
      // the whole chain is searched.
      if (field == f.name) return &f;
      if (!like && EqualIgnoringCase(field, f.name)) like = &f;
    }
  return like;
}

void TypeInfo::Read(void* object, const Json& data, ReadContext& context,
                    std::initializer_list<std::string_view> skip) const {
  // The short form: where Seconds is the one field, 2 stands for {"Seconds": 2}. An object is
  // taken as a list of fields, so a field whose own value is an object has to be named.
  if (!data.IsObject() && !component && fields.size() == 1)
    return fields[0].type->read(static_cast<char*>(object) + fields[0].offset, data, context);
  if (!data.IsObject()) context.Fail("expected an object with the fields of " + std::string(name));
  for (const auto& [key, value] : data.Pairs()) {
    if (std::find(skip.begin(), skip.end(), key) != skip.end()) continue;
    const Field* field = FindField(key);
    if (!field) {
      std::string known;
      for (const TypeInfo* type = this; type; type = type->base)
        for (const Field& f : type->fields) (known += known.empty() ? "; it has " : ", ") += f.name;
      for (std::string_view other : skip) (known += known.empty() ? "; it has " : ", ") += other;
      context.Fail(std::string(name) + " has no field \"" + key + "\"" + known);
    }
    // Errors in the value now name this key. Fail builds its message before unwinding pops the
    // step.
    ReadContext::Step step(context, key);
    field->type->read(static_cast<char*>(object) + field->offset, value, context);
  }
  // Comes after the loop because it judges the fields together; a missing key shows the value that
  // the member had before.
  if (check) check(object, context);
}

void TypeInfo::Write(const void* object, Json& data) const {
  // The outermost base starts a fresh object and derived classes add to it. In the other order the
  // base would wipe their fields.
  if (base) base->Write(object, data);
  else data = Json::Object();
  for (const Field& f : fields) f.type->write(static_cast<const char*>(object) + f.offset, data.Set(std::string(f.name), {}));
}

// Goes field by field through ValueType, so that a Ref into the original is led by `map` to its
// counterpart in the copy; plain assignment would leave it on the original.
void TypeInfo::Copy(void* to, const void* from, const CopyMap& map) const {
  if (base) base->Copy(to, from, map);
  for (const Field& f : fields)
    f.type->copy(static_cast<char*>(to) + f.offset, static_cast<const char*>(from) + f.offset, map);
}

namespace detail {

std::string DescribeEntity(const Entity* entity) {
  if (auto* object = dynamic_cast<const SceneObject*>(entity)) return object->name;
  if (auto* component = dynamic_cast<const Component*>(entity))
    return component->Object().name + " (" + component->Type().name + ")";
  return {};
}

double ReadNumber(const Json& data, ReadContext& context) {
  if (!data.IsNumber()) context.Fail("expected a number");
  double number = data.ToDouble();
  // Written as a negated comparison so that NaN fails too.
  if (!(std::abs(number) <= std::numeric_limits<float>::max())) context.Fail("the number is too large");
  return number;
}

void ReadNumbers(const Json& data, ReadContext& context, float* out, int least, int most) {
  // Anything but a list counts as -1, so the one test below refuses it along with wrong lengths.
  int count = data.IsArray() ? static_cast<int>(data.Size()) : -1;
  if (count < least || count > most)
    context.Fail("expected " + std::to_string(least) + (most > least ? " to " + std::to_string(most) : "") +
                 " numbers in a list");
  for (int i = 0; i < count; ++i) {
    const double number = ReadNumber(data[static_cast<std::size_t>(i)], context);
    if (std::abs(number) > WorldEnd) context.Fail("this lies outside of the world");
    // Places beyond `count` keep their old value: a Vector3 read from two numbers keeps its z.
    out[i] = static_cast<float>(number);
  }
}

std::int32_t ReadEnum(const Json& data, ReadContext& context, const EnumTable& table) {
  if (data.IsNumber() && !table.NameOf(data.ToInt()).empty()) return data.ToInt();   // stored values may be numbers
  auto value = data.IsString() ? table.ValueOf(data.ToString()) : std::nullopt;
  if (!value) {
    std::string known;
    for (const EnumTable::Row& row : table.Rows()) known += (known.empty() ? "; it has " : ", ") + row.name;
    context.Fail(std::string(table.Name()) + " has no " + data.Dump() + known);
  }
  return *value;
}

std::string ReadReference(const Json& data, ReadContext& context) {
  if (!data.IsString()) context.Fail("expected a reference in quotes, or null");
  return data.ToString();
}

// "#door" or "templates/Door.json", and for a component perhaps ":Lamp" behind it.
static SceneObject& FindObject(const std::string& reference, ReadContext& context) {
  SceneObject* object = context.FindObject(reference);
  if (!object) context.Fail("there is no object \"" + reference + "\"");
  return *object;
}

SceneObject& ReadObject(const Json& data, ReadContext& context) {
  return FindObject(ReadReference(data, context), context);
}

// A colon marks a component, and there the type's name alone has to single it out, since the
// predicate accepts everything.
Entity& ReadEntity(const Json& data, ReadContext& context) {
  if (ReadReference(data, context).find(':') == std::string::npos) return ReadObject(data, context);
  return ReadComponent(data, context, [](Component&) { return true; });
}

// Splits "#door:Lamp" into the object "#door" and the type Lamp; without a colon Component itself
// is the type and `fits` decides. An unknown type name leaves `type` null, which matches nothing
// and ends in the error below. Exactly one component may remain.
Component& ReadComponent(const Json& data, ReadContext& context, Fits fits) {
  const std::string reference = ReadReference(data, context);
  const std::size_t colon = reference.find(':');
  const std::string name = reference.substr(0, colon);
  const TypeInfo* type = colon == std::string::npos ? &Component::StaticType() : FindType(reference.substr(colon + 1));
  Component* found = nullptr;
  std::string several;
  for (const ComponentPtr& component : FindObject(name, context).Components()) {
    if (!type || !component->Type().IsA(*type) || !fits(*component)) continue;
    // Notes the earlier match whenever another turns up; the last one is added in the message, so
    // the error lists every candidate.
    if (found) several += "\"" + name + ":" + found->Type().name + "\" or ";
    found = component.get();
  }
  if (!found) context.Fail("the object \"" + reference + "\" has no component that fits");
  if (!several.empty()) context.Fail("which component? " + several + "\"" + name + ":" + found->Type().name + "\"");
  return *found;
}

Component* FindComponent(SceneObject* object, Fits fits) {
  if (object)
    for (const ComponentPtr& component : object->Components())
      if (fits(*component)) return component.get();
  return nullptr;
}

// Gives "[Lamp]" for an item whose "name" is the text Lamp, otherwise its index, such as "[2]".
std::string ItemPlace(const Json& item, std::size_t index) {
  const Json* name = item.IsObject() ? item.Find("name") : nullptr;
  return "[" + (name && name->IsString() ? name->ToString() : std::to_string(index)) + "]";
}

Json NumbersToJson(const float* values, int count) {
  Json list = Json::Array();
  for (int i = 0; i < count; ++i) list.Add(values[i]);
  return list;
}

void Value<Quaternion>::Read(Quaternion& v, const Json& d, ReadContext& c) {
  if (d.IsNumber()) {
    v = Quaternion::AroundZ(static_cast<float>(ReadNumber(d, c)));
    return;
  }
  if (d.IsArray() && d.Size() == 3) {
    Vector3 angles;
    // Fills three floats from x on, which relies on x, y and z lying in a row.
    ReadNumbers(d, c, &angles.x, 3, 3);
    v = Quaternion::Euler(angles);
    return;
  }
  ReadNumbers(d, c, &v.x, 4, 4);
}

// --- assets and shared records: kept while somebody uses them -------------------------------------------------------

std::shared_ptr<void> CachedAsset(const std::type_info& type, const std::string& path,
                                  std::shared_ptr<void> (*load)(const std::string& path)) {
  // Not destroyed at exit, so lookups made while other statics end still find it.
  static auto* cache = new std::unordered_map<std::string, std::weak_ptr<void>>;
  // The type is part of the key because one path may be loaded as different classes. The reference
  // survives insertions by a nested load, as unordered_map does not move its elements.
  std::weak_ptr<void>& entry = (*cache)[std::string(type.name()) + ":" + path];
  std::shared_ptr<void> asset = entry.lock();
  // If `load` throws, the entry stays empty and the next request tries again.
  if (!asset) entry = asset = load(path);
  return asset;
}

namespace {
std::unordered_map<std::string, std::weak_ptr<void>>& SharedRecords() {
  static auto* records = new std::unordered_map<std::string, std::weak_ptr<void>>;
  return *records;
}
}  // namespace

// Expects a live record: an expired entry locks to null and would match a null one.
// Value<std::shared_ptr<T>>::Copy tests for null first.
bool IsSharedRecord(const void* record) {
  for (auto& [path, entry] : SharedRecords())
    if (entry.lock().get() == record) return true;
  return false;
}

std::shared_ptr<void> SharedRecord(const TypeInfo& type, const std::string& path, std::shared_ptr<void> (*make)(),
                                   ReadContext& context) {
  std::weak_ptr<void>& entry = SharedRecords()[std::string(type.name) + ":" + path];
  std::shared_ptr<void> record = entry.lock();
  // Later readers get the same instance without another reading, so a change to it shows for all
  // of them.
  if (record) return record;
  Json data;
  try {
    data = Scenes::ReadData(path);
  } catch (const DataError& e) {
    // Raised again through the context, so that the message also names the field that asked for
    // the file.
    context.Fail(e.what());
  }
  record = make();
  ReadContext::Step step(context, path);
  type.Read(record.get(), data, context);
  // Stored after the reading has succeeded, so a record that failed halfway is not handed to
  // others.
  entry = record;
  return record;
}

}  // namespace detail
}  // namespace platform
