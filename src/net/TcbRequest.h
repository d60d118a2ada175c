#pragma once
#include <string>

#include "cloud/OperationType.h"
#include "engine/core/Dictionary.h"

// One report to the backend. What the numbers and texts mean depends on the type.
struct TcbRequest {
    OperationType operationType;
    int byteParam = 0;
    int intParam1 = 0, intParam2 = 0, intParam3 = 0;
    std::string strParam1, strParam2;
    Dictionary<int, int> mapParam1, mapParam2;  // counts by the ids of pickups

    // Appends its record to a batch; throws DataError for a type that has none.
    void ToBytes(std::string& batch) const;
    static void AppendInt(std::string& batch, int number);
    static void AppendText(std::string& batch, std::string_view text);
};
