/*
 * Packs two small files in memory, opens the pack and compares names, endings and contents. Then
 * it damages what was written: single bits, cut ends, and trees of values that are too deep or
 * announce more than they hold. The values go from YAML to bytes and back, and each failure has to
 * arrive as DataError, which Pack::Open turns into one reported error and a null pointer.
 */
#include "engine/content/PackFile.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "../TestMain.h"
#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "engine/content/PackWriter.h"
#include "engine/content/ValueBytes.h"
#include "engine/content/Yaml.h"

namespace {
std::string MakePack() {
    PackWriter writer;
    writer.Add(PackWriter::Describe("Folder/Thing.asset.yaml"), "type: Thing\nvalues: [-1, 2.5, true, ~, text]",
               "Thing");
    // The length is given because the first byte is zero and would end a plain C string.
    writer.Add(PackWriter::Describe("Picture.linear.png"), std::string("\0\1\2", 3), "Picture");
    return writer.Write();
}

// Whether everything in the pack is as it was packed.
bool IsWhole(const std::string& bytes) {
    try {
        // Opening reads the list of contents and Check looks at the bytes of one entry; damage in
        // either place throws.
        PackFile pack(bytes);
        for (const PackEntry& entry : pack.Entries()) PackFile::Check(entry);
        return true;
    } catch (const DataError&) {
        return false;
    }
}
}  // namespace

TEST(PackFileTest, KeepsWhatWasPacked) {
    PackFile pack(MakePack());
    ASSERT_EQ(pack.Entries().size(), 2u);
    const PackEntry& thing = pack.Entries()[0];
    EXPECT_EQ(thing.name + "|" + thing.ending, "Folder/Thing|asset.yaml");
    EXPECT_EQ(thing.ShortName(), "Thing");
    Value value = FromBytes(thing.bytes);
    EXPECT_EQ(ToJson(value), R"({"type":"Thing","values":[-1,2.5,true,null,"text"]})");
    // The list stands on the second line of the YAML, and the bytes keep that line number for each
    // value.
    EXPECT_EQ(value["values"].Items()[4].line, 2);
    EXPECT_EQ(pack.Entries()[1].ending, "linear.png");
    EXPECT_EQ(pack.Entries()[1].bytes, std::string_view("\0\1\2", 3));
}

TEST(PackFileTest, NoticesDamage) {
    std::string whole = MakePack();
    EXPECT_TRUE(IsWhole(whole));
    int unnoticed = 0;
    for (size_t i = 0; i < whole.size(); ++i) {
        std::string damaged = whole;
        // Flips one bit, so the byte surely differs from the packed one.
        damaged[i] ^= 0x10;
        unnoticed += IsWhole(damaged);
        EXPECT_FALSE(IsWhole(whole.substr(0, i))) << i;
    }
    EXPECT_LT(unnoticed, 8);  // the bytes between two entries mean nothing
}

TEST(PackFileTest, NumbersKeepTheirWriting) {
    struct {
        const char* written;
        Value::Kind kind;
        double number;
    } cases[] = {{"007", Value::Kind::Int, 7},    {"1.10", Value::Kind::Float, 1.1},
                 {"+5", Value::Kind::Int, 5},     {"-2e3", Value::Kind::Float, -2000},
                 {"1.2.3", Value::Kind::Text, 0}, {"'12'", Value::Kind::Text, 12}};
    for (auto [written, kind, number] : cases) {
        Value value = FromBytes(ToBytes(ParseYaml(written, "text")));
        EXPECT_EQ(value.GetKind(), kind) << written;
        EXPECT_EQ(value.AsFloat(), number) << written;
        // The quoted 12 is the one text with a number above 0, and its quotes aren't part of the
        // value.
        EXPECT_EQ(value.AsText(), kind == Value::Kind::Text && number > 0 ? "12" : written);
    }
}

TEST(PackFileTest, EndlessYamlIsRefused) {
    // Each line names the one before it ten times, so a8 would unfold to 1,000,000,000 values from
    // a few hundred characters.
    std::string growing = "a0: &a0 [1, 1, 1, 1, 1, 1, 1, 1, 1, 1]\n";
    for (int i = 1; i < 9; ++i) {
        growing += Format("a{0}: &a{0} [", i);
        for (int j = 0; j < 10; ++j) growing += Format("*a{0}, ", i - 1);
        growing += "]\n";
    }
    // The first text contains itself, and the last is nested deeply enough to exhaust the stack of
    // a reader that simply recurses.
    for (const std::string& text : {std::string("&a [*a, *a]"), growing, std::string(100000, '[')})
        EXPECT_THROW(ParseYaml(text, "text"), DataError);
}

TEST(PackFileTest, DamagedTreesAreRefused) {
    std::string whole = ToBytes(ParseYaml("{a: [1, {b: text}], c: 2.5}", "text"));
    for (size_t size = 0; size < whole.size(); ++size) EXPECT_THROW(FromBytes(whole.substr(0, size)), DataError);
    std::string deep;
    for (int i = 0; i < 100000; ++i) deep += {5, 0, 1};  // a list in a list in a list
    // Also a byte left over after a complete tree is damage.
    for (const std::string& bytes :
         {whole + "x", std::string("\7\0", 2), std::string("\5\0\xff\xff\xff\xff\x0f", 7), deep})
        EXPECT_THROW(FromBytes(bytes), DataError);
}

TEST(PackFileTest, DamagedPacksAreReportedOnce) {
    std::string shipped = Files::ShippedFolder();
    // Packs are looked for in the shipped folder, so it is pointed at one where the test can
    // write, and put back at the end for the tests that follow.
    Files::SetShippedFolder(Files::PersistentFolder());
    ASSERT_TRUE(Files::Write("Assets/broken", MakePack().substr(0, 100)));
    ExpectError("Assets/broken: its list of contents is damaged");
    EXPECT_EQ(Pack::Open("broken"), nullptr);
    // The failure is remembered: null again, without a second report. The name is still listed
    // below.
    EXPECT_EQ(Pack::Open("broken"), nullptr);
    EXPECT_EQ(Pack::AllNames(), std::vector<std::string>{"broken"});
    Files::SetShippedFolder(shipped);
}
