/*
 * Declares the functions that games call about profiles, which take the caller and his request,
 * and the private steps behind them, which take a bare account id and check no rights themselves.
 */
#pragma once
#include "cloud/CloudRecords.h"
#include "cloud/ServiceRecords.h"
#include "service/Database.h"
#include "service/ServiceFunction.h"

class Accounts;
class MessageBytes;
class Presence;

// What players have done so far, as their games report it, and what others may know of it.
class Profiles {
public:
    // Only references are kept: all three must outlive this object, as they do in OnlineService,
    // where they are declared before it.
    Profiles(Database& data, Accounts& accounts, Presence& presence)
        : m_data(data), m_accounts(accounts), m_presence(presence) {}

    InitWirDataResponse GetInitData(const Caller& caller, const InitWirDataRequestInfo& request);
    DefaultResponse CheckDevice(const Caller& caller, const CheckLoginStateRequestInfo& request);
    RoleDataResponse Operation(const Caller& caller, const RoleDataRequestInfo& request);
    GetUserDataResponse GetUserData(const Caller& caller, const GetUserDataRequsetInfo& request);
    PlayerDataResponse GetOneUser(const Caller& caller, const PlayerDataRequestInfo& request);
    GetUserstateRequestInfo GetState(const Caller& caller, const GetUserstate& request);
    DefaultResponse UpdateState(const Caller& caller, const UpdateUserstate& request);

private:
    WirNetUserData ProfileOf(const std::string& id);
    void BeginWeek(const std::string& id);
    // Not a mere question: it also records the batch, so the same one asked about again gives
    // false.
    bool IsNewBatch(const std::string& id, const std::string& device, int number);
    // Goes on from where the batch has been read to, up to its end mark.
    void Apply(const std::string& id, MessageBytes& batch);
    void CountUses(const std::string& id, int kind, MessageBytes& batch);
    void CountUse(const std::string& id, int kind, int item, int count);

    Database& m_data;
    Accounts& m_accounts;
    Presence& m_presence;
};
