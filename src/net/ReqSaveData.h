#pragma once
#include <string>

// A batch of reports on its way to the backend.
struct ReqSaveData {
    std::string data;  // its bytes
    int opType = 0;    // an OperationType, as a number
};

// What the cloud function "Operation2" takes.
struct RoleDataRequestInfo {
    std::string uuid;
    ReqSaveData reqSaveData;
};
