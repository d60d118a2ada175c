/*
 * Checks the bytes that single requests are written as, the size at which a batch closes, and the
 * Base64 text that carries it.
 */
#include "net/TcbMsg.h"

#include <gtest/gtest.h>

#include "engine/content/Base64.h"
#include "engine/core/Value.h"

static std::string BytesOf(std::vector<TcbRequest> requests) {
    std::string bytes;
    for (const TcbRequest& request : requests) request.ToBytes(bytes);
    return bytes;
}

TEST(TcbMsgTest, ReportsAreWrittenInFewBytes) {
    using namespace std::string_literals;
    // An operation byte comes first, then just the parameters it uses: 7 takes four bytes, lowest
    // first, byteParam takes one and UnLockRoleNum has none.
    EXPECT_EQ(BytesOf({{OperationType::UnLockRoleNum},
                       {.operationType = OperationType::AddPlayTime, .intParam1 = 7},
                       {.operationType = OperationType::UseCharacter, .byteParam = 3}}),
              "\x15\x0C\x07\0\0\0\x0A\x03"s);
    TcbRequest used{OperationType::UseWeaponAndItem};
    used.mapParam1[5] = 1;
    // After the operation byte come the count 1, the key 5 and the value 1, each in four bytes.
    EXPECT_EQ(BytesOf({used}), "\x0B\1\0\0\0\5\0\0\0\1\0\0\0\0\0\0\0"s);
    // The text follows its length, 11 letters being \x0B.
    EXPECT_TRUE(BytesOf({{.operationType = OperationType::PassCount, .strParam1 = "SingleStory"}})
                    .ends_with("\x0BSingleStory\0"s));
    std::string refused;
    EXPECT_THROW(TcbRequest{OperationType::SendEnd}.ToBytes(refused), DataError);
}

TEST(TcbMsgTest, ABatchEndsWhenItIsFull) {
    auto* reports = GameObject::Create("Reports")->AddComponent<TcbMsg>();
    for (int i = 0; i < 2000; ++i) reports->SendAddPlayTime(i);
    const size_t full = reports->WriteReq1().data.size(), rest = reports->WriteReq1().data.size();
    // 4096 bytes make about 5461 characters; the tolerance covers a last request that no longer
    // fits.
    EXPECT_NEAR(static_cast<double>(full), 4096 * 4 / 3.0, 100);
    EXPECT_LE(rest, full);
}

TEST(TcbMsgTest, BytesBecomeText) {
    for (auto [bytes, text] : {std::pair("", ""), {"M", "TQ=="}, {"Ma", "TWE="}, {"Man", "TWFu"}, {"\xFF\xEF", "/+8="}})
        EXPECT_EQ(ToBase64(bytes), text);
}
