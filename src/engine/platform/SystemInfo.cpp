/*
 * Answers what the game asks about its machine, its player's language and its device's id, from
 * SDL, GL, the Linux process files and glibc. Several answers become constants while
 * Time::HasFixedSteps() holds, so that a repeated run doesn't depend on the machine; a language
 * code from the command line, Step and isPaced are looked at before that and win over it. The real
 * id is searched for once and then stays in s_deviceId for the rest of the run.
 */
#include "engine/platform/SystemInfo.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>
#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <unistd.h>

#include <fstream>

#include "engine/content/TwinFile.h"
#include "engine/gfx/Display.h"
#include "engine/math/Secret.h"
#include "engine/net/Step.h"
#include "engine/scene/WorldStatic.h"

namespace {
SystemLanguage ChineseOf(std::string_view country) {
    bool isTraditional = country == "TW" || country == "HK" || country == "MO";
    return isTraditional ? SystemLanguage::ChineseTraditional : SystemLanguage::ChineseSimplified;
}

// Chinese isn't in the table, since its script depends on the country: callers look for "zh"
// first, or it would come out as Unknown. Codes may share a language, as "no", "nb" and "nn" do.
SystemLanguage ToLanguage(std::string_view code) {
    using enum SystemLanguage;
    static const std::map<std::string_view, SystemLanguage> languages = {
        {"af", Afrikaans}, {"ar", Arabic},    {"eu", Basque},        {"be", Belarusian},    {"bg", Bulgarian},
        {"ca", Catalan},   {"cs", Czech},     {"da", Danish},        {"nl", Dutch},         {"en", English},
        {"et", Estonian},  {"fo", Faroese},   {"fi", Finnish},       {"fr", French},        {"de", German},
        {"el", Greek},     {"he", Hebrew},    {"hu", Hungarian},     {"is", Icelandic},     {"id", Indonesian},
        {"it", Italian},   {"ja", Japanese},  {"ko", Korean},        {"lv", Latvian},       {"lt", Lithuanian},
        {"no", Norwegian}, {"nb", Norwegian}, {"nn", Norwegian},     {"pl", Polish},        {"pt", Portuguese},
        {"ro", Romanian},  {"ru", Russian},   {"sr", SerboCroatian}, {"hr", SerboCroatian}, {"bs", SerboCroatian},
        {"sk", Slovak},    {"sl", Slovenian}, {"es", Spanish},       {"sv", Swedish},       {"th", Thai},
        {"tr", Turkish},   {"uk", Ukrainian}, {"vi", Vietnamese},
    };
    auto found = languages.find(code);
    return found == languages.end() ? Unknown : found->second;
}

std::string GraphicsText(GLenum name) {
    // GL has no strings to give without a context, and null can't become a std::string.
    if (Display::Kind() == DisplayKind::None) return {};
    const GLubyte* text = glGetString(name);
    return text ? reinterpret_cast<const char*>(text) : "";
}

std::string s_deviceId;  // of this program: it stays the same whatever becomes of the file

std::string FindDeviceId() {
    static constexpr size_t kLength = 32;
    const std::string file = "device-id";
    // A file of another length or with a zero byte in it counts as damaged; the saves are asked
    // next, and then a new id is made.
    const auto kept = TwinFile::Read(
        file, [](const std::string& id) { return id.size() == kLength && id.find('\0') == std::string::npos; });
    if (kept) return *kept;
    std::string id = SystemInfo::deviceIdOfSaves();
    if (id.empty()) id = NewSecret(kLength);
    // A failure to write costs no more than a warning: the id is returned all the same, and
    // DeviceId holds on to it for this run.
    if (FileResult result = TwinFile::Keep(file, id); !result)
        Log::Warning("The device's id can't be kept yet: {0}", result.Reason());
    return id;
}
}  // namespace

WORLD_STATIC(s_deviceId);

const std::string& SystemInfo::ApplicationName() {
    static const std::string name = "Emberdeep";
    return name;
}

const std::string& SystemInfo::ApplicationVersion() {
    static const std::string version = "1.0.0";
    return version;
}

std::string SystemInfo::OperatingSystem() { return SDL_GetPlatform(); }

bool SystemInfo::IsPhone() {
    const std::string system = OperatingSystem();
    return system == "Android" || system == "iOS";
}

SystemLanguage SystemInfo::Language() {
    if (!languageCode.empty())
        return languageCode == "zh" ? SystemLanguage::ChineseSimplified : ToLanguage(languageCode);
    if (Time::HasFixedSteps()) return SystemLanguage::English;
    // SDL hands out the list and its strings as one block, so a single SDL_free is enough, and
    // code may point into it until the return.
    std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), SDL_free);
    if (!preferred || !preferred->language) return SystemLanguage::Unknown;
    std::string_view code = preferred->language;
    return code == "zh" ? ChineseOf(preferred->country ? preferred->country : "") : ToLanguage(code);
}

std::string SystemInfo::DeviceId() {
    // Padded with zeros to the length of a real id: seat 3 gives 31 zeros and a 3.
    if (Step::IsOn()) return Format("{:032}", Step::Seat());
    if (isPaced) return Format("{:032}", getpid());  // two programs that play together are two devices
    if (Time::HasFixedSteps()) return std::string(32, '0');
    if (s_deviceId.empty()) s_deviceId = FindDeviceId();
    return s_deviceId;
}

bool SystemInfo::IsNetworkReachable() {
    ifaddrs* first = nullptr;
    if (Step::IsOn()) return true;
    // getifaddrs is reached last, so that the early returns leave no list to free.
    if ((Time::HasFixedSteps() && !isPaced) || getifaddrs(&first) != 0) return false;
    bool isReachable = false;
    for (const ifaddrs* at = first; at; at = at->ifa_next) {
        bool isInternet = at->ifa_addr && (at->ifa_addr->sa_family == AF_INET || at->ifa_addr->sa_family == AF_INET6);
        isReachable |= isInternet && (at->ifa_flags & IFF_RUNNING) && !(at->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(first);
    return isReachable;
}

int SystemInfo::SystemMemory() { return Time::HasFixedSteps() ? 8192 : SDL_GetSystemRAM(); }

// Phones share one memory, of which graphics may take about half.
int SystemInfo::GraphicsMemory() { return SystemMemory() / 2; }

int SystemInfo::UsedMemory() {
    if (Time::HasFixedSteps()) return 0;
    int64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    // The file counts in pages: 51200 resident ones of 4096 bytes give 200. If it can't be read,
    // resident stays 0 and so does the result.
    return static_cast<int>(resident * sysconf(_SC_PAGESIZE) / (1 << 20));
}

size_t SystemInfo::HeapSize() {
    const struct mallinfo2 heap = mallinfo2();
    // Large blocks that glibc maps on their own are missing from arena, and from uordblks below,
    // so both sums add hblkhd.
    return heap.arena + heap.hblkhd;
}
size_t SystemInfo::UsedHeapSize() {
    const struct mallinfo2 heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

std::string SystemInfo::GraphicsDeviceName() { return GraphicsText(GL_RENDERER); }
std::string SystemInfo::GraphicsDeviceVendor() { return GraphicsText(GL_VENDOR); }
