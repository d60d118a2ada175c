/*
 * Reads JSON text into reflected records, writes it back and compares the two texts whole, so
 * field order and number writing count as much as the values. One test takes a nested object
 * through reading, writing and copying. The other feeds input that doesn't fit: unknown names are
 * passed over, while values of the wrong kind or size end in DataError.
 */
#include "engine/core/JsonRecords.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/core/Dictionary.h"

ENUM(TestRank, Low = 1, High = 5);

namespace {
struct Weapon {
    int id = -1;
    std::vector<Value> data;
    bool operator==(const Weapon&) const = default;
};
RECORD(Weapon, id, data);

struct Account : Object {
    std::string name;
    float time = 0;
    TestRank rank = TestRank::Low;
    Dictionary<TestRank, float> stats;
    Dictionary<int, Weapon> weapons;
    HashSet<TestRank> flags;
    Dictionary<std::string, Ref<Account>> friends;
    int runtime = 0;
};
CLASS(Account, Object, name, time, rank, stats, weapons, flags, friends);

// Fields stand in the order in which CLASS and RECORD list them, and runtime is missing because
// CLASS doesn't name it. Enum keys make a JSON object, int keys a list of Key and Value pairs.
constexpr std::string_view kText =
    R"({"name":"存档","time":0.1,"rank":"High","stats":{"High":2.5,"Low":1.0},)"
    R"("weapons":[{"Key":7,"Value":{"id":70,"data":[{"$type":"int","$content":3}]}}],"flags":["High"],)"
    R"("friends":{"a":{"name":"Ann","time":0.0,"rank":"Low","stats":{},"weapons":[],"flags":[],"friends":{}}}})";
}  // namespace

TEST(JsonRecordsTest, RecordsComeBackAsTheyWere) {
    Ref<Account> account = New<Account>();
    account->stats[TestRank::Low] = 9;  // what isn't in the text goes
    ReadJson(kText, *account);
    EXPECT_EQ(account->name, "存档");
    EXPECT_EQ(account->time, 0.1f);
    EXPECT_EQ(account->stats[TestRank::High], 2.5f);
    EXPECT_EQ(account->stats.Count(), 2);
    EXPECT_EQ(WithoutType(account->weapons[7].data[0]), Value(3));
    EXPECT_EQ(account->weapons[7].data[0], WithType(3));
    EXPECT_TRUE(account->flags.Contains(TestRank::High));
    EXPECT_EQ(account->friends["a"]->name, "Ann");
    EXPECT_EQ(WriteJson(*account), kText);

    auto copy = Ref<Object>(CopyOf(account.Get()));
    EXPECT_EQ(WriteJson(*As<Account>(copy)), kText);
    EXPECT_TRUE(account->GetClass().EqualFields(account.Get(), copy.Get()));
}

TEST(JsonRecordsTest, ToleratesOtherFieldsButNoWrongOnes) {
    Weapon weapon{.id = 5, .data = {}};
    ReadJson(R"({"new": 1, "data": [true]})", weapon);
    // The text has no id, so the 5 stays, and "new" matches no field and is skipped.
    EXPECT_EQ(weapon, (Weapon{5, {true}}));
    int number = 0;
    ReadJson("42", number);
    EXPECT_EQ(number, 42);
    EXPECT_EQ(WriteJson(number), "42");
    Dictionary<TestRank, int> ranks;
    ReadJson(R"({"High": 1, "Newest": 7, "-1": 2})", ranks);
    // A number is accepted as a key even though no rank is named so. "Newest" is neither name nor
    // number and disappears together with its 7.
    EXPECT_EQ(ranks[TestRank(-1)], 2);
    EXPECT_EQ(WriteJson(ranks), R"({"High":1,"-1":2})");
    float size = NAN;
    EXPECT_EQ(WriteJson(size), "0.0");
    EXPECT_THROW(ReadJson("1e99", size), DataError);
    for (const char* text : {"", "{", R"({"id": "many"})", R"({"id": 1e12})", R"({"data": 3})", "[1, 2, 3]"})
        EXPECT_THROW(ReadJson(text, weapon), DataError) << text;
}
