/*
 * Turns a report into the bytes of a batch: one byte for its type, then the fields that this type
 * uses, in a fixed order. Nothing separates the records or gives their size, so a reader has to
 * know each type's layout, and changing an order or width here changes the format.
 */
#include "net/TcbRequest.h"

#include "core/CommonTool.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"

// Lowest byte first: 258 becomes 02 01 00 00. The cast to unsigned makes negative numbers plain
// bits, so -1 becomes four bytes FF.
void TcbRequest::AppendInt(std::string& batch, int number) {
    for (int shift = 0; shift < 32; shift += 8) batch += static_cast<char>(static_cast<uint32_t>(number) >> shift);
}

// The length goes first, in groups of seven bits, lowest first; the high bit says that another
// group follows. 300 gives AC 02. It counts bytes, not characters.
void TcbRequest::AppendText(std::string& batch, std::string_view text) {
    size_t size = text.size();
    for (; size >= 0x80; size >>= 7) batch += static_cast<char>(size | 0x80);
    batch += static_cast<char>(size);
    batch += text;
}

static void AppendTable(std::string& batch, const Dictionary<int, int>& table) {
    TcbRequest::AppendInt(batch, table.Count());
    for (const auto& [id, count] : table) {
        TcbRequest::AppendInt(batch, id);
        TcbRequest::AppendInt(batch, count);
    }
}

void TcbRequest::ToBytes(std::string& batch) const {
    batch += static_cast<char>(operationType);
    switch (operationType) {
        case OperationType::UseCharacter: batch += static_cast<char>(byteParam); break;
        case OperationType::UseWeaponAndItem:
            AppendTable(batch, mapParam1);
            AppendTable(batch, mapParam2);
            break;
        case OperationType::AddPlayTime:
        case OperationType::MaxRankLevel:
        case OperationType::RankKey:
        case OperationType::WeekChallengePassLevel: AppendInt(batch, intParam1); break;
        // The byte stands between the second and the third number, unlike the order in the struct.
        case OperationType::PassCount:
            AppendInt(batch, intParam1);
            AppendInt(batch, intParam2);
            batch += static_cast<char>(byteParam);
            AppendInt(batch, intParam3);
            AppendText(batch, strParam1);
            AppendText(batch, strParam2);
            break;
        case OperationType::NickName:
        case OperationType::IconUrl: AppendText(batch, CommonTool::EncodePlayerName(strParam1)); break;
        // For these the type's byte is the whole record.
        case OperationType::UnLockRoleNum:
        case OperationType::UnlockSkinNum:
        case OperationType::UnlockAchievementNum:
        case OperationType::UnlockWeaponNum:
        case OperationType::UnlockItemNum:
        case OperationType::UnlockMonsterNum: break;
        default:
            Log::Message("发送Wir数据转换错误:{0}", static_cast<int>(operationType));
            throw DataError{"There is no such report."};
    }
}
