/*
 * Reckons the number that tells whether two programs can play together. Everything that goes over
 * the wire, and every content file that counts, is written out as text; the two texts are turned
 * into checksums, and Own folds these into one positive int. It does so once and keeps the result,
 * so names given to AddName after the first call to Own no longer change it. Any change in these
 * texts, even in their order, gives another number and so parts this program from its peers.
 */
#include "net/PeerVersion.h"

#include <set>

#include "engine/content/Files.h"
#include "engine/content/Pack.h"
#include "engine/content/PackFile.h"
#include "engine/content/ValueBytes.h"
#include "engine/session/RemoteCall.h"
#include "engine/session/SessionMessages.h"

// --- What they tell each other ---

static std::string DescribeEnum(const EnumNames& names) {
    std::string text = names.Name();
    // Names count as well as values: an enum Door with Open and Shut gives "Door Open=0 Shut=1",
    // and renaming Shut changes the version.
    for (int value : names.Values()) text += Format(" {0}={1}", names.TextOf(value), value);
    return text;
}

static std::string DescribeNumber(const FieldType& type) {
    // Writing a zero shows which kind of value the type becomes, which its size alone doesn't
    // tell: an int and a float can both have 4 bytes. The zero is 64 bits wide so that numbers up
    // to that size can be read from it.
    const uint64_t zero = 0;
    return Format("{0}:{1}", static_cast<int>(type.Write(&zero).GetKind()), type.size);
}

// Goes down through records, tables and lists until it reaches enums, numbers and text. A record
// Hit with one number of kind 2 and 4 bytes, called damage, gives "Hit(damage 2:4,)", so renaming,
// moving or resizing a field changes the version. A type must not contain itself, not even through
// a list, or this would never end.
std::string PeerVersion::Describe(const FieldType& type) {
    if (type.record) {
        std::string text = Format("{0}(", type.record->name);
        for (const Field& field : type.record->Fields()) text += Format("{0} {1},", field.name, Describe(*field.type));
        return text + ")";
    }
    // A table without an element type has only keys, and nothing is written after the key.
    if (type.table) return Format("{{{0} {1}}}", Describe(*type.key), type.element ? Describe(*type.element) : "");
    if (type.list) return Format("[{0}]", Describe(*type.element));
    if (type.enumNames) return DescribeEnum(type.enumNames());
    return type.isPlain ? DescribeNumber(type) : "text";
}

static std::set<std::string>& Names() {
    // Made at first use, so AddName works from the initialisers of other source files, whose order
    // isn't fixed. The set sorts the names and drops duplicates, so the order in which they are
    // added doesn't reach the version.
    static std::set<std::string> s_names;
    return s_names;
}

void PeerVersion::AddName(std::string_view name) { Names().emplace(name); }

static std::string DescribeMessages() {
    std::string text;
    for (const FieldType* message : SessionMessages::Types()) text += PeerVersion::Describe(*message) + '\n';
    for (const RemoteCall* call : RemoteCall::All()) {
        text += Format("{0} {1}", call->id, call->behaviour->name);
        for (const FieldType* argument : call->arguments) text += " " + PeerVersion::Describe(*argument);
        text += '\n';
    }
    for (const std::string& name : Names()) text += name + '\n';
    return text;
}

// --- What floors and fights are made from ---

// What is only seen or heard, only there to try things, or says where the service is. All else counts, and so does what
// will be new.
static constexpr std::string_view kNeedless[] = {"SFX.bnk/",
                                                 "encounter_icons_001/",
                                                 "player_skin_ui_sprite/",
                                                 "foyer_001/Intro",
                                                 "foyer_001/Story",
                                                 "foyer_001/Title",
                                                 "scenes/",
                                                 "windows_base_001/",
                                                 "orvik_resources_001/Alternate Fonts/",
                                                 "orvik_resources_001/Dezavazoviv/",
                                                 "orvik_resources_001/Fonts/",
                                                 "orvik_resources_001/Global VFX/",
                                                 "orvik_resources_001/HUD/",
                                                 "orvik_resources_001/Lights/",
                                                 "orvik_resources_001/Particles/",
                                                 "orvik_resources_001/Session/Regions",
                                                 "orvik_resources_001/Shaders/",
                                                 "orvik_resources_001/TestLevel/",
                                                 "orvik_resources_001/TextBoxes/",
                                                 "orvik_resources_001/Touch/",
                                                 "orvik_resources_001/Widgets/",
                                                 "orvik_resources_001/game_net_settings"};
static constexpr std::string_view kWeek = "orvik_resources_001/WeekChallenge";

// Its clips say for how long an enemy aims, and tiles where walls are. All else that the build makes of a folder of
// sprites is how they look.
static bool IsLookOfSprites(const PackEntry& entry, const std::vector<PackEntry>& entries) {
    static constexpr std::string_view kMaterial = "material.asset.yaml";
    // Tiles always counts, and a material never does. Any other data asset is left out only if a
    // material has the same name: Bat is skipped when there is a Bat material too, and counts when
    // it stands alone.
    if (entry.ending != kDataAsset || entry.name == "Tiles") return entry.ending == kMaterial;
    // A binary search, so the entries must be sorted by name.
    const auto sameName = std::ranges::equal_range(entries, entry.name, {}, &PackEntry::name);
    return std::ranges::find(sameName, kMaterial, &PackEntry::ending) != sameName.end();
}

// The same wherever its lines end, and whatever its comments say.
static uint64_t ChecksumOfValues(const PackEntry& entry) {
    return IsContentText(entry.ending) ? ChecksumOf(ToJson(FromBytes(entry.bytes))) : entry.checksum;
}

std::string PeerVersion::Describe(std::string_view pack, const std::vector<PackEntry>& entries) {
    std::string text;
    for (const PackEntry& entry : entries) {
        const std::string name = Format("{0}/{1}", pack, entry.name);
        const auto holdsIt = [&](std::string_view folder) { return name.starts_with(folder); };
        // The week challenge's file counts whatever its ending is. The name has no ending yet at
        // this point, so it can be compared with kWeek directly.
        if (!IsContentText(entry.ending) && name != kWeek) continue;
        // The folders are compared with the beginning of pack and name together. One without a
        // slash at its end, as foyer_001/Intro, also covers longer names that begin so.
        if (std::ranges::any_of(kNeedless, holdsIt) || IsLookOfSprites(entry, entries)) continue;
        text += Format("{0}.{1} {2}\n", name, entry.ending, ChecksumOfValues(entry));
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
            // A pack that can't be read still leaves a line, so this program gets another number
            // than peers with an intact one, and Own doesn't fail.
            text += pack + " is damaged\n";
        }
    }
    return text;
}

int PeerVersion::Own() {
    static const int s_own = [] {
        constexpr uint64_t kMost = 0x7fffffff;  // older games read it as an int
        const uint64_t messages = ChecksumOf(DescribeMessages()),
                       content = ChecksumOf(DescribeContent() + FLOOR_FINGERPRINTS);
        // The remainder lies between 0 and 0x7ffffffe, so adding 1 gives 1 to 0x7fffffff: it fits
        // into an int and is never 0.
        const int own = static_cast<int>(1 + ChecksumOf(Format("{0} {1}", messages, content)) % kMost);
        // Both parts are logged apart, so that two logs show whether messages or content differ.
        Log::Message("Plays with those who have version {0} as well: messages {1:x}, content {2:x}", own, messages,
                     content);
        return own;
    }();
    return s_own;
}
