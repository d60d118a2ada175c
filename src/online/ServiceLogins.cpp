#include "online/ServiceLogins.h"

#include <filesystem>

#include "engine/content/Files.h"
#include "engine/core/JsonRecords.h"
#include "engine/math/Secret.h"
#include "net/NetSetting.h"

RECORD(ServiceLogin, token, guestKey, player, isVisitor, guest);

static constexpr const char* kFile = "logins.json";

static Dictionary<std::string, ServiceLogin> LoadAll() {
    Dictionary<std::string, ServiceLogin> logins;
    std::string text;
    if (!Files::Exists(kFile) || !Files::Read(kFile, text)) return logins;
    try {
        ReadJson(text, logins);
    } catch (const DataError& error) {
        Log::Warning("The logins are lost: {0}", error.text);
        logins.Clear();
    }
    return logins;
}

ServiceLogin ServiceLogins::Load() {
    const Dictionary<std::string, ServiceLogin> logins = LoadAll();
    const ServiceLogin* login = logins.Find(NetSetting::FunctionHost());
    return login ? *login : ServiceLogin();
}

void ServiceLogins::Save(const ServiceLogin& login) {
    Dictionary<std::string, ServiceLogin> logins = LoadAll();
    logins[NetSetting::FunctionHost()] = login;
    if (FileResult result = Files::Write(kFile, WriteJson(logins)); !result)
        return Log::Warning("The login can't be kept: {0}", result.Reason());
    using std::filesystem::perms;
    std::error_code ignored;
    std::filesystem::permissions(Files::PersistentFolder() + "/" + kFile, perms::owner_read | perms::owner_write,
                                 ignored);
}

std::string ServiceLogins::GuestKey() {
    ServiceLogin login = Load();
    if (!login.guestKey.empty()) return login.guestKey;
    login.guestKey = NewSecret(64);
    Save(login);
    return login.guestKey;
}
