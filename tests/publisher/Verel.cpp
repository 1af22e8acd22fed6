/*
 * Checks the binary form of records: the exact bytes, the way back, and input that ends early.
 * Written shows the bytes of a single value, while Encode and Decode take whole records. Numbers
 * have their highest byte first, and texts and lists begin with a count of four bytes.
 */
#include <gmock/gmock.h>

#include "publisher/services/Kestle.h"
#include "publisher/services/TollaRecords.h"

namespace Talvo {
namespace {

using Bytes = std::vector<std::uint8_t>;
using testing::ElementsAre;

template <class T>
Bytes Written(const T& value) {
  VerelBufferWriter writer;
  writer.Write(value);
  return writer.GetBufferData();
}

TEST(VerelRecords, HaveTheBytesThatTheServiceReads) {
  EXPECT_THAT(Written(std::int64_t{-2}), ElementsAre(255, 255, 255, 255, 255, 255, 255, 254));
  // The count is of bytes, not of letters: "é" is one letter and two bytes.
  EXPECT_THAT(Written(std::string("é")), ElementsAre(0, 0, 0, 2, 0xc3, 0xa9));
  EXPECT_THAT(Written(ChannelType::Empty), ElementsAre(255, 255, 255, 255));
  CustomInfo info;
  info.KVInfo = {{"a", "b"}};
  EXPECT_THAT(Encode(info), ElementsAre(0, 0, 0, 1, 0, 0, 0, 1, 'a', 0, 0, 0, 1, 'b'));
  Action action;
  action.action = 7;
  EXPECT_THAT(Encode(action), ElementsAre(0, 0, 0, 7));
  EXPECT_EQ(Encode(InitializeInfo())[0], 1) << "the base's fields come first, and a client signs in again by itself";
}

TEST(VerelRecords, ComeBackAsTheyWere) {
  KevaResponse sent;
  sent.AsyncId = 1234567890123;
  sent.Result.Reason = "reason";
  sent.KevaInstructions.resize(2);
  sent.KevaInstructions[1].ruleName = "规则";
  KevaResponse got;
  // Five entries are there beforehand, so Decode has to replace the list and not add to it.
  got.KevaInstructions.resize(5);
  ASSERT_TRUE(Decode(got, Encode(sent)));
  EXPECT_EQ(got.AsyncId, sent.AsyncId);
  ASSERT_EQ(got.KevaInstructions.size(), 2u);
  EXPECT_EQ(got.KevaInstructions[1].ruleName, "规则");
}

// What a shorter answer lacks stays as it is; what breaks off within a value is refused.
TEST(VerelRecords, MayBeShorterButNotBroken) {
  const struct {
    Bytes bytes;
    bool fits;
  } cases[] = {
      {{}, true},
      {{0, 0, 0, 5}, true},
      {{0, 0, 0, 5, 0, 0}, false},
      {{0, 0, 0, 5, 0, 0, 0, 9, 'a'}, false},
      {{0, 0, 0, 5, 255, 255, 255, 255}, true},
  };
  // Two bytes cannot make a number, and a length of 9 with one byte behind it breaks off; a length
  // of -1 fits. ErrorCode is set even where Decode refuses, since it was read before the break.
  for (const auto& c : cases) {
    TollaResult result;
    result.ExtCode2 = 3;
    EXPECT_EQ(Decode(result, c.bytes), c.fits) << testing::PrintToString(c.bytes);
    EXPECT_EQ(result.ErrorCode, c.bytes.empty() ? TollaErrorCode::Success : TollaErrorCode::UnderProcessing);
    EXPECT_EQ(result.ExtCode2, 3);
  }
  GetVoteResultResponse votes;
  // The last four bytes are the count 2147483647 with nothing behind it. Reserving room from the
  // count alone would ask for that much memory before the refusal.
  EXPECT_FALSE(Decode(votes, Bytes{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0x7f, 255, 255, 255}));
  EXPECT_LT(votes.vote_items.capacity(), 10u) << "four bytes ask for two thousand million votes";
}

}  // namespace
}  // namespace Talvo
