/*
 * Checks the conversions at the edge of the program: version strings, player names, timestamps and
 * tab-separated table rows. Malformed versions and names yield a fallback value, while a malformed
 * row throws.
 */
#include "core/CommonTool.h"

#include <gtest/gtest.h>

#include "core/DataTableExtension.h"

TEST(CommonToolTest, ComparesVersions) {
    struct Case {
        const char *local, *network;
        int result;
    };
    // 1 means the network version is ahead in its second or third number, compared as numbers, so
    // 10 beats 2. The first number is not compared: V9 against V1 gives 0. A text that does not
    // parse gives -1, the same as a local version that is ahead.
    const Case cases[] = {{"V1_2_0", "V1_2_5", 1},  {"V1_3_0", "V1_2_9", -1}, {"V1_2_3", "V9_2_3", 0},
                          {"1_2_3", "V1_2_3", -1},  {"V1_2_3", "", -1},       {"V1_2_3", "V2", -1},
                          {"V1_2_3", "V1_x_3", -1}, {"V1_2_3", "V1_10_0", 1}};
    for (const Case& one : cases)
        EXPECT_EQ(CommonTool::VersionCheck(one.local, one.network), one.result) << one.local << " " << one.network;
}

TEST(CommonToolTest, NamesSurviveTheirWayToTheServer) {
    // The name travels as its UTF-8 bytes in decimal, and é has two of them.
    EXPECT_EQ(CommonTool::EncodePlayerName("é"), "195.169");
    EXPECT_EQ(CommonTool::DecodePlayerName("195.169"), "é");
    EXPECT_EQ(CommonTool::DecodePlayerName("97..98"), "ab");
    // One bad piece empties the whole name, even when the piece before it, 97, is valid.
    for (const char* bad : {"97.256", "97.-1", "abc", "1e1"}) EXPECT_EQ(CommonTool::DecodePlayerName(bad), "") << bad;
}

TEST(CommonToolTest, CountsMilliseconds) {
    EXPECT_EQ(CommonTool::DataTimeConvertToTimeStamp(DateTime{.year = 1970, .month = 1, .day = 2}), 86'400'000);
    // A leap day at 12:02:03.456 UTC, so the round trip covers the calendar and the milliseconds.
    int64_t moment = 1'709'208'123'456;
    EXPECT_EQ(CommonTool::DataTimeConvertToTimeStamp(DateTime::FromUnix(moment, false)), moment);
    EXPECT_EQ(CommonTool::DataTimeConvertToTimeStampOnlyYYYYMMDD(DateTime::FromUnix(moment, false)),
              moment - moment % 86'400'000);
}

TEST(DataTableExtensionTest, ReadsColumnsOfEveryKind) {
    int id = 0, number = 7;
    std::string name;
    std::vector<int> numbers;
    std::vector<std::string> texts;
    std::vector<std::vector<int>> groups;
    // The blank third column must overwrite the 7 with 0. An empty list entry also reads as 0,
    // list texts keep their leading space, and surplus columns are ignored.
    DataTableExtension::ParseRow(" 12\t A name \t  \t3,,5\ta, b\t[1,2][3]\tmore", id, name, number, numbers, texts,
                                 groups);
    EXPECT_EQ(id, 12);
    EXPECT_EQ(name, "A name");
    EXPECT_EQ(number, 0);
    EXPECT_EQ(numbers, (std::vector<int>{3, 0, 5}));
    EXPECT_EQ(texts, (std::vector<std::string>{"a", " b"}));
    EXPECT_EQ(groups, (std::vector<std::vector<int>>{{1, 2}, {3}}));
    EXPECT_THROW(DataTableExtension::ParseRow("1", id, name), DataError);
    EXPECT_THROW(DataTableExtension::ParseRow("1x", id), DataError);
}
