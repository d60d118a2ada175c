#pragma once
#include <cstddef>
#include <vector>

#include "engine/core/Class.h"

// How much a field may hold when its record comes from another program; they stand beside the RECORD line:
//
//     RECORD(RelayPlayer, ID, Name, TransportId, Properties);
//     LIMITS(RelayPlayer, AT_MOST(ID, 64), AT_MOST(Name, 100), TEXTS(Properties, 16, 512));
//
// Fields without one have the usual limits, and so have values outside any record.
struct FieldLimit {
    uint32_t offset = 0;
    double least = 0;
    double most = 0;   // a number, the bytes of a text, or the items of a list or table
    size_t texts = 0;  // bytes of all texts in a list or table; 0 for no limit of their own
};

#define LIMITS(Type, ...)                                                                                   \
    [[maybe_unused]] static const bool JOIN(s_limits, __LINE__) = Limits::Register(RecordInfoOf<Type>, [] { \
        using Limited = Type;                                                                               \
        return std::vector<FieldLimit>{__VA_ARGS__};                                                        \
    }())
#define AT_MOST(field, most) FieldLimit{offsetof(Limited, field), 0, most, 0}
#define BETWEEN(field, least, most) FieldLimit{offsetof(Limited, field), least, most, 0}
#define TEXTS(field, count, bytes) \
    FieldLimit { offsetof(Limited, field), 0, count, bytes }

struct LimitError : DataError {};

namespace Limits {
constexpr size_t kUsualText = 4096, kUsualCount = 2000;
// No list or table has more, whatever its own limit says.
constexpr size_t kHighestCount = 10000;

bool Register(const RecordInfo& record, std::vector<FieldLimit> limits);
// Throws a LimitError when a text, list or table exceeds its limit, and a DataError for a number that does.
void Check(const FieldType& type, const void* value);
}  // namespace Limits
