#include "net/PeerVersion.h"

#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "engine/content/PackFile.h"
#include "engine/session/RemoteCall.h"

// --- What they tell each other ---

static std::string DescribeEnum(const EnumNames& names) {
    std::string text = names.Name();
    for (int value : names.Values()) text += Format(" {0}={1}", names.TextOf(value), value);
    return text;
}

static std::string DescribeNumber(const FieldType& type) {
    const uint64_t zero = 0;
    return Format("{0}:{1}", static_cast<int>(type.Write(&zero).GetKind()), type.size);
}

std::string PeerVersion::Describe(const FieldType& type) {
    if (type.record) {
        std::string text = Format("{0}(", type.record->name);
        for (const Field& field : type.record->Fields()) text += Format("{0} {1},", field.name, Describe(*field.type));
        return text + ")";
    }
    if (type.table) return Format("{{{0} {1}}}", Describe(*type.key), type.element ? Describe(*type.element) : "");
    if (type.list) return Format("[{0}]", Describe(*type.element));
    if (type.enumNames) return DescribeEnum(type.enumNames());
    return type.isPlain ? DescribeNumber(type) : "text";
}

static std::string DescribeCalls() {
    std::string text;
    for (const RemoteCall* call : RemoteCall::All()) {
        text += Format("{0} {1}", call->id, call->behaviour->name);
        for (const FieldType* argument : call->arguments) text += " " + PeerVersion::Describe(*argument);
        text += '\n';
    }
    return text;
}

// --- What floors and fights are made from ---

// What is only seen or heard, or only there to try things. All else counts, and so does what will be new.
static constexpr std::string_view kNeedless[] = {"SFX.bnk/",
                                                 "encounter_icons_001/",
                                                 "player_skin_ui_sprite/",
                                                 "scenes/",
                                                 "windows_base_001/",
                                                 "orvik_resources_001/Alternate Fonts/",
                                                 "orvik_resources_001/Dezavazoviv/",
                                                 "orvik_resources_001/Fonts/",
                                                 "orvik_resources_001/Global VFX/",
                                                 "orvik_resources_001/HUD/",
                                                 "orvik_resources_001/Lights/",
                                                 "orvik_resources_001/Particles/",
                                                 "orvik_resources_001/Shaders/",
                                                 "orvik_resources_001/TestLevel/",
                                                 "orvik_resources_001/TextBoxes/",
                                                 "orvik_resources_001/Touch/",
                                                 "orvik_resources_001/Widgets/"};
static constexpr std::string_view kWeek = "orvik_resources_001/WeekChallenge";

// Its clips say for how long an enemy aims. All else that the build makes of a folder of sprites is how they look.
static bool IsLookOfSprites(const PackEntry& entry, const std::vector<PackEntry>& entries) {
    static constexpr std::string_view kMaterial = "material.asset.yaml";
    if (entry.ending != kDataAsset) return entry.ending == kMaterial;
    const auto sameName = std::ranges::equal_range(entries, entry.name, {}, &PackEntry::name);
    return std::ranges::find(sameName, kMaterial, &PackEntry::ending) != sameName.end();
}

std::string PeerVersion::Describe(std::string_view pack, const std::vector<PackEntry>& entries) {
    std::string text;
    for (const PackEntry& entry : entries) {
        const std::string name = Format("{0}/{1}", pack, entry.name);
        const auto holdsIt = [&](std::string_view folder) { return name.starts_with(folder); };
        if (!IsContentText(entry.ending) && name != kWeek) continue;
        if (std::ranges::any_of(kNeedless, holdsIt) || IsLookOfSprites(entry, entries)) continue;
        text += Format("{0}.{1} {2}\n", name, entry.ending, entry.checksum);
    }
    return text;
}

static std::string DescribeContent() {
    std::string text;
    for (const std::string& pack : Pack::AllNames()) {
        try {
            const auto file = PackFile::Open(Format("{0}/Assets/{1}", Files::ShippedFolder(), pack));
            text += PeerVersion::Describe(pack, file->Entries());
        } catch (const DataError&) {
            text += pack + " is damaged\n";
        }
    }
    return text;
}

int PeerVersion::Own() {
    static const int s_own = [] {
        constexpr uint64_t kMost = 0x7fffffff;  // older games read it as an int
        const uint64_t calls = ChecksumOf(DescribeCalls()),
                       content = ChecksumOf(DescribeContent() + FLOOR_FINGERPRINTS);
        const int own = static_cast<int>(1 + ChecksumOf(Format("{0} {1}", calls, content)) % kMost);
        Log::Message("Plays with those who have version {0} as well: calls {1:x}, content {2:x}", own, calls, content);
        return own;
    }();
    return s_own;
}
