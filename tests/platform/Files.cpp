/*
 * Tries file access, the folder lock and Base64 on real files and on fixed pairs of text. Both
 * tests that touch the disk work in the persistent folder and create what they need there. The
 * file test is one chain: each check relies on what the earlier ones left on the disk, so its
 * steps cannot be reordered freely.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/data/Base64.h"
#include "platform/data/Files.h"

namespace platform {
namespace {

TEST(Files, WriteReplacesTheWholeFileOrNothing) {
  const std::string folder = Files::PersistentFolder();
  std::string deep = folder + "/a/é", file = deep + "/save";
  // Counts whatever lies in the folder, so a temporary file left behind would show up as well.
  auto fileCount = [&] { return std::distance(std::filesystem::directory_iterator(deep), {}); };

  EXPECT_FALSE(Files::Write(file, "x")) << "no folder yet";
  EXPECT_FALSE(Files::ReadText(file));
  ASSERT_TRUE(Files::CreateFolders(deep));
  EXPECT_TRUE(Files::CreateFolders(deep));

  std::string longText(200000, 'x');
  ASSERT_TRUE(Files::Write(file, longText));
  EXPECT_EQ(Files::ReadText(file), longText);
  // The length is given because a plain literal would end at its zero byte. Three bytes after
  // 200000 also show that no old tail remains.
  ASSERT_TRUE(Files::Write(file, std::string_view("a\0b", 3)));
  EXPECT_EQ(Files::ReadBytes(file), (std::vector<std::uint8_t>{'a', 0, 'b'}));
  EXPECT_EQ(fileCount(), 1);

  // A folder with something in it cannot be replaced: the write fails at its last step.
  EXPECT_FALSE(Files::Write(folder + "/a", "x"));
  EXPECT_TRUE(Files::Exists(file));
  EXPECT_FALSE(Files::Exists(folder + "/a.new")) << "nothing left behind";
  EXPECT_FALSE(Files::ReadText(deep)) << "a folder is no file";
  EXPECT_FALSE(Files::CreateFolders(file));

  // On Linux every write to this device fails for lack of space. Had the link been replaced by a
  // new file, the write would succeed.
  std::filesystem::create_symlink("/dev/full", folder + "/full");
  EXPECT_FALSE(Files::Write(folder + "/full", "x")) << "a device is written to, not replaced";

  EXPECT_TRUE(Files::Rename(file, deep + "/kept"));
  EXPECT_FALSE(Files::Exists(file));
  EXPECT_TRUE(Files::Remove(deep + "/kept"));
  EXPECT_TRUE(Files::Remove(deep + "/kept")) << "a missing file is no error";
  EXPECT_EQ(fileCount(), 0);
}

TEST(FolderLock, LetsOneProgramInUntilItEnds) {
  const std::string folder = Files::PersistentFolder();
  ASSERT_TRUE(Files::CreateFolders(folder));
  // The optional lets the test end the lock at a chosen moment.
  std::optional<Files::FolderLock> first(std::in_place, folder);
  EXPECT_FALSE(first->IsOfOther());
  EXPECT_TRUE(Files::FolderLock(folder).IsOfOther());
  first.reset();
  EXPECT_FALSE(Files::FolderLock(folder).IsOfOther());
  EXPECT_FALSE(Files::FolderLock(folder + "/missing").IsOfOther()) << "a folder that cannot be locked stops nobody";
}

TEST(Base64, EncodesAndRefuses) {
  const std::pair<std::string, std::string> cases[] = {{"", ""},        {"f", "Zg=="},          {"fo", "Zm8="},
                                                       {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {"\xfb\xff", "+/8="}};
  for (const auto& [plain, text] : cases) {
    std::vector<std::uint8_t> bytes(plain.begin(), plain.end());
    EXPECT_EQ(Base64::Encode(bytes), text);
    EXPECT_EQ(Base64::Decode(text), bytes);
  }
  // Besides bad padding and foreign characters, this refuses unused bits that are not zero: "Zg=="
  // is one byte, while "Zh==" sets a bit beyond it.
  for (const char* text :
       {"Zg", "Zg=", "Zg=a", "Z===", "====", "=", "Zh==", "Zm9=", "Zm9v\n", "Zm 9", "-_8=", "Zg==Zm9v"})
    EXPECT_FALSE(Base64::Decode(text)) << text;
}

}  // namespace
}  // namespace platform
