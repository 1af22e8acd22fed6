/*
 * Writes lines to the platform's log under one header and takes secret values out of them first.
 * Log, LogWarning and LogError pass through Write, which drops what lies below s_Level; FullLog
 * heeds no level and cuts long text into pieces. WithoutSecrets does not parse the JSON: it goes
 * from quote to quote, tells by the backslashes how deep each stands, and leaves out the value
 * after a secret name.
 */
#include "publisher/sdk/VornLog.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <cstring>

#include "platform/system/Log.h"

namespace Talvo {

std::string StackText(const std::exception& e) { return KindOf(e) + ": " + e.what(); }

namespace VornLog {
namespace {

constexpr std::string_view Header = "Vorn : ";
constexpr std::size_t PieceLength = 512;
constexpr std::string_view Secrets[] = {"token", "pfKey", "channel_info", "confirm_code", "access_token", "pay_token",
                                        "refresh_token", "id_token", "password"};

std::atomic<Level> s_Level = Level::Log;

void Write(Level level, void (*write)(std::string_view), std::string_view message) {
  if (s_Level <= level) write(std::string(Header) + WithoutSecrets(message));
}

// A quote of JSON within JSON has backslashes before it: 1, 3, 7 and so on, by how deep it stands.
struct Quote {
  std::size_t begin, end;   // with its backslashes
  int depth;
};
Quote FindQuote(std::string_view text, std::size_t from) {
  const std::size_t at = text.find('"', from);
  if (at == std::string_view::npos) return {text.size(), text.size(), 0};
  std::size_t backslashes = 0;
  while (backslashes < at && text[at - 1 - backslashes] == '\\') ++backslashes;
  // The ones at the low end of the count give the depth: 1 backslash is depth 1, 3 is depth 2.
  // With 2 the quote has depth 0, as they are an escaped backslash before a plain quote; with 5
  // one belongs to the quote and four to the text.
  const int depth = std::countr_one(backslashes);
  return {at + 1 - (std::size_t{1} << depth), at + 1, depth};   // the others are part of the text
}
Quote FindClosing(std::string_view text, const Quote& open) {   // the end of a text that breaks off
  // Deeper quotes belong to the text. A shallower one ends it too, since the text around it ends
  // there; where no quote is left, FindQuote gives depth 0, which stops the loop.
  Quote close = FindQuote(text, open.end);
  while (close.depth > open.depth) close = FindQuote(text, close.end);
  return close;
}

// Spaces, and line breaks as they are written within a text.
std::size_t SkipSpace(std::string_view text, std::size_t at) {
  for (;;) {
    at = std::min(text.find_first_not_of(" \t\r\n", at), text.size());
    // A written break needs a backslash before its letter, so the n of null stays the start of a
    // value.
    const std::size_t letter = text.find_first_not_of('\\', at);
    if (letter == at || letter == std::string_view::npos || !std::strchr("nrt", text[letter])) return at;
    at = letter + 1;
  }
}

// Just after a value that is no text: a number, or all that a bracket holds. It ends at the latest with the text that it
// stands in.
std::size_t SkipValue(std::string_view text, std::size_t at, int depth) {
  for (int open = 0; at < text.size(); ++at) {
    const char c = text[at];
    if (c == '"') {
      Quote quote = FindQuote(text, at);
      // A quoted text inside the value is skipped whole, so commas and brackets in it do not
      // count; a shallower quote closes the text around the value.
      if (quote.depth >= depth) quote = FindClosing(text, quote);
      if (quote.depth < depth) return quote.begin;
      at = quote.end - 1;
    }
    else if (c == '{' || c == '[') ++open;
    else if (open == 0 && (c == ',' || c == '}' || c == ']')) return at;
    else if ((c == '}' || c == ']') && --open == 0) return at + 1;
  }
  return text.size();
}

bool IsSecret(std::string_view name) { return std::find(std::begin(Secrets), std::end(Secrets), name) != std::end(Secrets); }

}  // namespace

std::string WithoutSecrets(std::string_view text) {
  // Longer than the longest of Secrets, refresh_token with 13, so that the mark after the name is
  // in reach.
  constexpr std::size_t LongestName = 16;
  std::string out;
  std::size_t written = 0;
  for (Quote open = FindQuote(text, 0); open.end < text.size(); open = FindQuote(text, open.end)) {
    const std::string_view name = text.substr(open.end, text.substr(open.end, LongestName).find_first_of("\\\""));
    if (!IsSecret(name)) continue;
    const Quote close = FindQuote(text, open.end);
    if (close.begin != open.end + name.size() || close.depth != open.depth) continue;
    std::size_t value = SkipSpace(text, close.end);
    if (value == text.size() || text[value] != ':') continue;
    value = SkipSpace(text, value + 1);
    const Quote first = FindQuote(text, value);
    const bool isText = first.begin == value && first.depth >= open.depth;
    // The quotes of a text stay: {"token":"abc","a":1} becomes {"token":"","a":1}. A number is
    // left out up to the comma after it.
    out.append(text, written, (isText ? first.end : value) - written);
    written = isText ? FindClosing(text, first).begin : SkipValue(text, value, open.depth);
    open.end = isText ? FindClosing(text, first).end : written;
  }
  return out.append(text, written);
}

void SetLevel(Level level) { s_Level = level; }
void Log(std::string_view message) { Write(Level::Log, platform::Log::Info, message); }
void LogWarning(std::string_view message) { Write(Level::Warning, platform::Log::Warning, message); }
void LogError(std::string_view message) { Write(Level::Error, platform::Log::Error, message); }

void FullLog(std::string_view message) {
  // Done on the whole text, since a cut could part a name from its value.
  const std::string text = WithoutSecrets(message);
  std::size_t begin = 0, characters = 0;
  for (std::size_t i = 1; i <= text.size(); ++i) {
    // Bytes of the form 10xxxxxx continue a UTF-8 character, so no cut is made before one; 1000
    // characters give pieces of 512 and 488.
    const bool endsCharacter = i == text.size() || (text[i] & 0xc0) != 0x80;
    if (!endsCharacter || (++characters < PieceLength && i < text.size())) continue;
    platform::Log::Info(std::string(Header) + text.substr(begin, i - begin));
    begin = i;
    characters = 0;
  }
}

}  // namespace VornLog
}  // namespace Talvo
