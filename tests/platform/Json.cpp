/*
 * Checks Json in its two written forms, tagged bytes and text, and how values are read and
 * converted. Known input is compared with a result worked out by hand, and changed values are
 * written and read back. Broken input of either form must end in a DataError, which ErrorOf turns
 * into text where the message matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <limits>

#include "platform/data/Json.h"
#include "platform/system/Log.h"

namespace platform {
namespace {

using Bytes = std::vector<std::uint8_t>;

// Only DataError is caught; another exception goes on and fails the test.
std::string ErrorOf(const std::function<void()>& call) {
  try {
    call();
  } catch (const DataError& error) {
    return error.what();
  }
  return "no error";
}

// {"B": [1.5, null, true], "A": "é"}, worked out by hand.
const Bytes Saved = {2, 2,   0, 0, 0,                                  // object of two pairs
                     1, 'B', 1, 3, 0,    0,   0,                       // "B": array of three
                     4, 0,   0, 0, 0,    0,   0, 0xf8, 0x3f, 5, 6, 1,  // 1.5, null, true
                     1, 'A', 3, 2, 0xc3, 0xa9};                        // "A": "é"

// Tags are 1 array, 2 object, 3 text, 4 number, 5 null and 6 truth value. Counts take four bytes,
// lowest first. Keys have a length but no tag.
TEST(JsonBinary, IsTheSavedForm) {
  Json json = Json::Parse(R"({"B": [1.5, null, true], "A": "é"})");
  EXPECT_EQ(json.WriteBinary(), Saved);
  EXPECT_EQ(Json::ReadBinary(Saved), json);

  Bytes more = Saved;
  more.push_back(99);
  EXPECT_EQ(Json::ReadBinary(more), json) << "bytes after the node are not looked at";
  EXPECT_TRUE(Json::ReadBinary(Bytes{6, 2}).ToBool());

  // A length is written seven bits at a time, lowest first, and 128 is added while more follow.
  // 200 is 1 * 128 + 72, so the bytes are 72 + 128 = 200 and 1. With the tag that makes 1 + 2 +
  // 200 = 203.
  Bytes text = Json(std::string(200, 'x')).WriteBinary();
  EXPECT_EQ(text.size(), 203u);
  EXPECT_EQ(Bytes(text.begin(), text.begin() + 4), (Bytes{3, 200, 1, 'x'}));
  EXPECT_EQ(Json::ReadBinary(text).ToString(), std::string(200, 'x'));
}

TEST(JsonBinary, RepeatedAndEmptyKeys) {
  // Five pairs: "a" false, "" true, "b" null, "a" as an empty text, "" null. The second "a"
  // replaces the first in its place, but both empty keys stay, under different names, which leaves
  // four.
  Json json = Json::ReadBinary(Bytes{2, 5, 0, 0, 0, 1, 'a', 6, 0, 0, 6, 1, 1, 'b', 5, 1, 'a', 3, 0, 0, 5});
  ASSERT_EQ(json.Size(), 4u);
  EXPECT_EQ(json.Pairs()[0].first, "a");
  EXPECT_TRUE(json.Find("a")->IsString()) << "the last value counts";
  EXPECT_EQ(json.Find(""), nullptr);
  EXPECT_TRUE(json.Pairs()[1].second.ToBool());
  EXPECT_NE(json.Pairs()[1].first, json.Pairs()[3].first);
}

TEST(JsonBinary, RefusesBrokenData) {
  // Cut off at any length, the data must be refused rather than read past its end.
  for (std::size_t size = 0; size < Saved.size(); ++size)
    EXPECT_THROW(Json::ReadBinary(std::span(Saved).first(size)), DataError) << size;

  for (int tag : {0, 7, 255})
    EXPECT_EQ(ErrorOf([&] { Json::ReadBinary(Bytes{static_cast<std::uint8_t>(tag)}); }),
              "Error deserializing JSON. Unknown tag: " + std::to_string(tag));

  const Bytes broken[] = {{1, 255, 255, 255, 255},  // negative count
                          {1, 2, 0, 0, 0, 5},       // more elements than bytes
                          {2, 255, 255, 255, 127, 0, 5},
                          {3, 0x80, 0x80, 0x80, 0x80, 0x80, 0},  // length of more than five bytes
                          {3, 255, 255, 255, 255, 127},          // length beyond the end
                          {3, 1, 0x80},
                          {3, 2, 0xc0, 0xaf},  // stray byte; longer than needed
                          {3, 1, 0xc3},
                          {3, 3, 0xed, 0xa0, 0x80},         // half a character; half a surrogate pair
                          {3, 4, 0xf4, 0x90, 0x80, 0x80}};  // beyond the last character
  for (const Bytes& bytes : broken) EXPECT_THROW(Json::ReadBinary(bytes), DataError) << testing::PrintToString(bytes);

  // 100000 arrays inside each other must give an error, not exhaust the stack.
  Bytes deep;
  for (int i = 0; i < 100000; ++i) deep.insert(deep.end(), {1, 1, 0, 0, 0});
  deep.push_back(5);
  EXPECT_THROW(Json::ReadBinary(deep), DataError);
}

TEST(JsonBinary, BrokenTextIsMendedSoThatTheFileCanBeRead) {
  // The byte 0xff and the lone first half of a character become question marks on writing; the
  // whole é stays.
  EXPECT_EQ(Json::ReadBinary(Json("a\xff é \xc3").WriteBinary()).ToString(), "a? é ?");
}

TEST(Json, TypedReadsAddTheirDefaults) {
  Json json;
  // Reading a missing key adds it with an empty value of the wanted kind, as the dump below shows.
  // Find adds nothing.
  EXPECT_FALSE(json.AsBool("b"));
  EXPECT_EQ(json.AsInt("i"), 0);
  EXPECT_EQ(json.AsString("s"), "");
  json.AsObject("o")->Set("x", 1);
  json.AsArray("a")->Add(2);
  EXPECT_EQ(json.AsObject("a"), nullptr) << "another kind stands there";
  EXPECT_EQ(json.Find("missing"), nullptr);
  EXPECT_EQ(json.Dump(), R"({"b":false,"i":0,"s":"","o":{"x":1},"a":[2]})");

  json.Set("i", 7);
  EXPECT_TRUE(json.Remove("b"));
  EXPECT_FALSE(json.Remove("b"));
  EXPECT_EQ(json.Dump(), R"({"i":7,"s":"","o":{"x":1},"a":[2]})") << "replaced in place";
}

TEST(Json, ConvertsKinds) {
  // Numbers outside the range stop at its ends, and one that is not a number gives 0.
  EXPECT_EQ(Json(1e300).ToInt(), std::numeric_limits<int>::max());
  EXPECT_EQ(Json(-1e300).ToInt(), std::numeric_limits<int>::min());
  EXPECT_EQ(Json(std::nan("")).ToInt(), 0);
  EXPECT_EQ(Json("12.5").ToInt(), 12);
  EXPECT_EQ(Json(true).ToInt(), 1);
  EXPECT_EQ(Json(3).ToString(), "3");
  EXPECT_TRUE(Json("true").ToBool());
  EXPECT_FALSE(Json::Array().ToBool());
}

TEST(Json, TextRoundTrip) {
  const char* text = R"({
  // what the lamp does
  "name": "\u00e9",
  "numbers": [0.1, -7, 100000, 1e+300, 3e-07],
  "none": {},
  "list": [{"x": null}]
})";
  Json json = Json::Parse(text);
  // The comment is gone and the escaped letter is written plainly. A list of plain values stays on
  // one line, one with an object is spread out.
  EXPECT_EQ(json.Dump(2), R"({
  "name": "é",
  "numbers": [0.1, -7, 100000, 1e+300, 3e-07],
  "none": {},
  "list": [
    {
      "x": null
    }
  ]
})");
  // Quotes, the backslash and control characters must survive being escaped and read again.
  json.Set("name", "a \"lamp\"\n\t\x01\x1f\\");
  EXPECT_EQ(Json::Parse(json.Dump()), json);
  EXPECT_EQ(Json::Parse(json.Dump(2)), json);
}

TEST(Json, TextErrorsNameThePlace) {
  EXPECT_THAT(ErrorOf([] { Json::Parse("{\n  \"a\": 1,\n  b\n}"); }), testing::HasSubstr("line 3, column 3"));
  // Unlike in the binary form, a repeated key is an error in text. The inner object has no name,
  // so the message uses that of the one around it.
  EXPECT_EQ(ErrorOf([] { Json::Parse(R"([{"name": "Post", "Lamp": {"on": true, "on": false}}])"); }),
            R"(object "Post": "on" is given twice)");
  // The last text is a number too large for a double.
  for (const char* text : {"", "{", "[1,]", "1 2", "\"\xff\"", "1e999"})
    EXPECT_THROW(Json::Parse(text), DataError) << text;
  EXPECT_THROW(Json::Parse(std::string(100000, '[')), DataError);
}

}  // namespace
}  // namespace platform
