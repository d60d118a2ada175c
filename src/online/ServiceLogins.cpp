/*
 * Keeps one login for each service in a single JSON file, under the normalized address of the
 * service. Loading and saving both go through the whole file, and the configured host chooses the
 * entry. Nothing is cached between calls.
 */
#include "online/ServiceLogins.h"

#include "engine/content/TwinFile.h"
#include "engine/core/JsonRecords.h"
#include "engine/math/Secret.h"
#include "engine/session/ServerAddress.h"
#include "net/NetSetting.h"

RECORD(ServiceLogin, token, guestKey, player, isVisitor, guest);

static constexpr const char* kFile = "logins.json";

// By the addresses of their services, which earlier versions kept as they were written, maybe with a slash at the end.
static Dictionary<std::string, ServiceLogin> ReadAll(const std::string& text) {
    Dictionary<std::string, ServiceLogin> kept, logins;
    ReadJson(text, kept);
    // Two spellings of one address end up under the same key, and the one walked last wins.
    for (const auto& [address, login] : kept) logins[ServerAddress(address).service] = login;
    return logins;
}

// Tries the very reading that LoadAll does afterwards, so a text that passes here won't throw a
// DataError there.
static bool IsWhole(const std::string& text) {
    try {
        ReadAll(text);
        return true;
    } catch (const DataError& error) {
        Log::Warning("The logins are damaged: {0}", error.text);
        return false;
    }
}

static Dictionary<std::string, ServiceLogin> LoadAll() {
    const std::optional<std::string> text = TwinFile::Read(kFile, IsWhole);
    return text ? ReadAll(*text) : Dictionary<std::string, ServiceLogin>();
}

ServiceLogin ServiceLogins::Load() {
    const Dictionary<std::string, ServiceLogin> logins = LoadAll();
    const ServiceLogin* login = logins.Find(NetSetting::FunctionHost());
    return login ? *login : ServiceLogin();
}

void ServiceLogins::Save(const ServiceLogin& login) {
    // Read again before writing, or the logins at other services would be lost.
    Dictionary<std::string, ServiceLogin> logins = LoadAll();
    logins[NetSetting::FunctionHost()] = login;
    // A failure is logged but not returned, so the caller goes on.
    if (FileResult result = TwinFile::Keep(kFile, WriteJson(logins)); !result)
        Log::Warning("The login can't be kept yet: {0}", result.Reason());
}

std::string ServiceLogins::GuestKey() {
    // The whole login is loaded and saved again, so that a new key leaves the token and the player
    // as they were.
    ServiceLogin login = Load();
    if (!login.guestKey.empty()) return login.guestKey;
    login.guestKey = NewSecret(64);
    Save(login);
    return login.guestKey;
}
