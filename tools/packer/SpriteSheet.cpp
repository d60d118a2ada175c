/*
 * Makes one texture of a folder of PNG strips, and the material, sprite definitions and clips that
 * go with it. The constructor does the work in order: it reads the settings, cuts each strip into
 * trimmed sprites and arranges them in the atlas; the other methods then only describe the result.
 * A sprite's id is its place in m_sprites, and definitions, clips, tile animations and neighbors
 * all rely on it. Settings go from the general to the particular, and the later one wins.
 */
#include "SpriteSheet.h"

#include <algorithm>
#include <fstream>
#include <set>

#include "engine/content/Yaml.h"
#include "engine/core/Log.h"

#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

namespace fs = std::filesystem;

namespace {
constexpr int kMaxSize = 2048;  // what every device can do
constexpr double kPixelsPerUnit = 16;
// What sprites.yaml says of a sprite that isn't simply a field of its definition.
const std::set<std::string> kOwnSettings = {"frame", "origin", "names", "attachPoints", "tileAnimation", "neighbors"};

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

Value ListOf(std::initializer_list<double> numbers) {
    Value list = Value::NewList(numbers.size());
    for (double number : numbers) list.Add(number);
    return list;
}

// A place that the list doesn't have counts as 0, so an attach point may leave out its angle.
int NumberAt(const Value& list, size_t place) {
    return place < list.Items().size() ? static_cast<int>(list.Items()[place].AsInt()) : 0;
}

// Whether "idle*" or "idle" means a name.
bool IsMeant(std::string_view pattern, std::string_view name) {
    // A star counts only at the end. "idle*" also means "idle" itself, and "*" means every name.
    return pattern.ends_with('*') ? name.starts_with(pattern.substr(0, pattern.size() - 1)) : pattern == name;
}

// All entries of the second go into the first.
void Merge(Value& settings, const Value& others) {
    for (const auto& [key, value] : others.Entries()) settings.Set(key, value);
}

// Patterns are merged in the order of the entries, so where two mean the same name, the later one
// overrides fields of the earlier one.
void MergeMeant(Value& settings, const Value& byPattern, std::string_view name) {
    for (const auto& [pattern, value] : byPattern.Entries())
        if (IsMeant(pattern, name)) Merge(settings, value);
}

// What the pixels cover: left, top, right and bottom, the last two outside.
std::array<int, 4> FindCover(const Picture& strip, int column, int width) {
    // Begins inside out, so that the first visible pixel sets all four sides. Pixels at 3, 5 and
    // 6, 9 give 3, 5, 7, 10: a picture of 4 by 5.
    std::array<int, 4> cover = {width, strip.height, 0, 0};
    for (int y = 0; y < strip.height; ++y) {
        for (int x = 0; x < width; ++x) {
            if (strip.At(column + x, y) >> 24 == 0) continue;
            cover = {std::min(cover[0], x), std::min(cover[1], y), std::max(cover[2], x + 1),
                     std::max(cover[3], y + 1)};
        }
    }
    // The right side is at least 1 once a pixel was seen. A frame without any still gets one clear
    // pixel, so that it has a place in the atlas and an id like the others.
    if (cover[2] == 0) return {0, 0, 1, 1};
    return cover;
}

// Whether a number is in a range such as "2" or "0-4".
bool IsInRange(int number, const std::string& range) {
    size_t dash = range.find('-');
    // atoi stops at the dash: "3-5" gives 3 here and 5 from behind the dash, and both ends belong
    // to the range.
    int first = std::atoi(range.c_str());
    return number >= first && number <= (dash == std::string::npos ? first : std::atoi(range.c_str() + dash + 1));
}
// The file that this one begins with, by its first line; empty for none.
fs::path BaseOfFile(const fs::path& path) {
    // Only a first line that begins exactly like this counts, so the base can be found without
    // parsing the file. The path is relative to the folder of the file that names it.
    constexpr std::string_view kKey = "from: ";
    std::ifstream file(path);
    std::string line;
    if (!std::getline(file, line) || !line.starts_with(kKey)) return {};
    fs::path base = (path.parent_path() / line.substr(kKey.size())).lexically_normal();
    if (!fs::exists(base)) throw DataError{Format("{0}: there is no {1}", path.string(), base.string())};
    return base;
}

// The base is read first, with its own base, and this file is laid over it. Sprites and clips are
// joined by name: with "idle" and "run" in the base and "run" and "die" here, "idle" comes from
// the base and the other two from here, "run" replaced as a whole. Any other key replaces that of
// the base.
Value ReadSettings(const fs::path& path) {
    Value own = ParseYaml(ReadFile(path), path.string());
    const fs::path base = BaseOfFile(path);
    if (base.empty()) return own;
    Value settings = ReadSettings(base);
    for (const char* key : {"sprites", "clips"}) {
        Value both = settings[key].IsMap() ? settings[key] : Value::NewMap();
        Merge(both, own[key]);
        settings.Set(key, std::move(both));
    }
    for (const auto& [key, value] : own.Entries())
        if (key != "sprites" && key != "clips" && key != "from") settings.Set(key, value);
    return settings;
}
}  // namespace

SpriteSheet::SpriteSheet(const fs::path& folder, std::string name)
    : m_name(std::move(name)), m_fileName((folder / "sprites.yaml").string()) {
    // Kept apart from the merged settings, because two decisions below depend on what this file
    // itself says, not on what it has from its base.
    Value own = fs::exists(m_fileName) ? ParseYaml(ReadFile(m_fileName), m_fileName) : Value();
    if (fs::exists(m_fileName)) m_settings = ReadSettings(m_fileName);
    // A sheet with colors of its own has no pictures but takes those of its base, which Recolor
    // then changes.
    const fs::path pictures = own["colors"].IsMap() ? BaseOf(folder).parent_path() : folder;
    std::vector<fs::path> files;
    for (const fs::directory_entry& file : fs::directory_iterator(pictures))
        if (file.path().extension() == ".png") files.push_back(file.path());
    // Ids follow the order in which strips are read, and a folder lists its files in no certain
    // order.
    std::ranges::sort(files);
    for (const fs::path& file : files) ReadStrip(file);
    // Only the patterns of this file must mean something here; those from the base may be about
    // pictures that this folder doesn't have.
    CheckPatterns(own["sprites"]);
    Arrange();
}

fs::path SpriteSheet::BaseOf(const fs::path& folder) { return BaseOfFile(folder / "sprites.yaml"); }

void SpriteSheet::CheckPatterns(const Value& byPattern) const {
    for (const auto& [pattern, settings] : byPattern.Entries()) {
        auto isMeant = [&pattern](const std::string& sprite) { return IsMeant(pattern, sprite); };
        if (std::ranges::none_of(m_sprites, isMeant, &Sprite::name) &&
            std::ranges::none_of(m_strips, isMeant, [](const auto& strip) { return strip.first; }))
            Fail(settings, Format("there is no sprite '{0}'", pattern));
    }
}

// Each picture becomes one sprite under its key. There are no settings and no strips, so Clips has
// nothing to list.
SpriteSheet::SpriteSheet(std::string name, const std::map<std::string, Picture>& pictures) : m_name(std::move(name)) {
    for (const auto& [spriteName, picture] : pictures)
        AddSprite(spriteName, picture, 0, picture.width, Value::NewMap());
    Arrange();
}

// Doesn't return. Callers go straight on to use what they have just checked.
void SpriteSheet::Fail(const Value& at, const std::string& text) const {
    throw DataError{Format("{0}:{1}: {2}", m_fileName, at.line, text)};
}

void SpriteSheet::ReadStrip(const fs::path& file) {
    std::string name = file.stem().string();
    Picture strip = Picture::FromPng(ReadFile(file), file.string());
    // Done on the whole strip before it is cut, so that every frame gets the other colors.
    Recolor(strip);
    Value settings = Value::NewMap();
    for (const char* key : {"frame", "origin"})
        if (const Value* value = m_settings.Find(key)) settings.Set(key, *value);
    MergeMeant(settings, m_settings["sprites"], name);

    // Without a frame size the whole picture is one frame. With frames of 16 by 20, a strip of 48
    // by 20 gives three.
    int width = settings.Find("frame") ? NumberAt(settings["frame"], 0) : strip.width;
    int height = settings.Find("frame") ? NumberAt(settings["frame"], 1) : strip.height;
    // A width of 0, as from a list without numbers, must be caught first, or the remainder would
    // divide by it.
    if (width <= 0 || strip.width % width != 0 || strip.height != height)
        throw DataError{Format("{0}: {1} by {2} pixels are no row of frames of {3} by {4}", file.string(), strip.width,
                               strip.height, width, height)};
    int count = strip.width / width;
    const std::vector<Value>& names = settings["names"].Items();
    for (int i = 0; i < count; ++i) {
        // The number of sprites so far is the id that AddSprite is about to give, so this must
        // come before it.
        m_strips[name].push_back(static_cast<int>(m_sprites.size()));
        // Frames are counted from 1 in names: "idle_001", "idle_002". The list of names may
        // replace them from the first on, and one such as "_left" becomes "idle_left".
        std::string sprite = count == 1 ? name : Format("{0}_{1:03}", name, i + 1);
        if (static_cast<size_t>(i) < names.size()) sprite = names[i].AsText();
        if (sprite.starts_with("_")) sprite.insert(0, name);
        AddSprite(sprite, strip, i * width, width, settings);
    }
}

// Whole pixels are alpha, blue, green and red, from the highest byte on.
static uint32_t PixelOf(const std::string& color) {
    // "ff8000" is read as red, green, blue and turned round to 0xff0080ff. The alpha is full, so
    // Recolor changes only pixels that are wholly opaque.
    const unsigned long rgb = std::strtoul(color.c_str(), nullptr, 16);
    return 0xff000000u | static_cast<uint32_t>((rgb & 0xff) << 16 | (rgb & 0xff00) | rgb >> 16);
}

void SpriteSheet::Recolor(Picture& picture) const {
    std::map<uint32_t, uint32_t> others;
    for (const auto& [color, other] : m_settings["colors"].Entries()) others[PixelOf(color)] = PixelOf(other.AsText());
    if (others.empty()) return;
    // Each pixel is looked up once, by the color it had, so two colors can be swapped with each
    // other.
    for (uint32_t& pixel : picture.pixels)
        if (const auto other = others.find(pixel); other != others.end()) pixel = other->second;
}

void SpriteSheet::AddSprite(std::string name, const Picture& strip, int column, int width, const Value& settings) {
    Sprite sprite{std::move(name), settings, {}, width, strip.height};
    // What is said of exactly this sprite comes last and so wins over what its strip got; this is
    // how one frame of a strip can differ.
    if (const Value* own = m_settings["sprites"].Find(sprite.name)) Merge(sprite.settings, *own);
    auto [left, top, right, bottom] = FindCover(strip, column, width);
    // The picture is cut down to what is visible, but the size of the whole frame and the offset
    // stay known, so that Definition can put it where it was.
    sprite.left = left;
    sprite.top = top;
    sprite.picture = Picture(right - left, bottom - top);
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x) sprite.picture.At(x - left, y - top) = strip.At(column + x, y);
    m_sprites.push_back(std::move(sprite));
}

void SpriteSheet::Arrange() {
    std::vector<stbrp_rect> places(m_sprites.size());
    for (size_t i = 0; i < places.size(); ++i) {
        // One clear pixel is left on each side, so that a neighbor's color doesn't bleed in at the
        // edges. The picture itself therefore begins at 1, 1 within its place.
        places[i].w = m_sprites[i].picture.width + 2;
        places[i].h = m_sprites[i].picture.height + 2;
    }
    // The shorter side is doubled first, so the sizes tried are 64 by 32, 64 by 64, 128 by 64 and
    // so on. The width is never the smaller one, so checking it against the limit is enough.
    int width = 32, height = 32;
    for (bool isFull = true; isFull;) {
        (width > height ? height : width) *= 2;
        if (width > kMaxSize)
            throw DataError{Format("{0}: one texture of {1} by {1} pixels can't hold the pictures", m_name, kMaxSize)};
        // With as many nodes as the target is wide, the library needn't round widths up.
        std::vector<stbrp_node> nodes(width);
        stbrp_context context;
        stbrp_init_target(&context, width, height, nodes.data(), width);
        isFull = !places.empty() && !stbrp_pack_rects(&context, places.data(), static_cast<int>(places.size()));
    }
    m_atlas = Picture(width, height);
    for (size_t i = 0; i < places.size(); ++i) {
        Sprite& sprite = m_sprites[i];
        sprite.atlasX = places[i].x + 1;
        sprite.atlasY = places[i].y + 1;
        for (int y = 0; y < sprite.picture.height; ++y)
            for (int x = 0; x < sprite.picture.width; ++x)
                m_atlas.At(sprite.atlasX + x, sprite.atlasY + y) = sprite.picture.At(x, y);
    }
}

Value SpriteSheet::Material() const {
    Value material = Value::NewMap();
    material.Set("type", "Material");
    material.Set("shader", "spk/CutoutVertexColorTilted");
    // Settings may replace the shader, but the texture is set afterwards and is always that of
    // this sheet.
    Merge(material, m_settings["material"]);
    Value texture = Value::NewMap();
    texture.Set("texture", m_name);
    material.Set("textures", Value::NewList()).Add(texture);
    return material;
}

Value SpriteSheet::Collection() const {
    Value collection = Value::NewMap();
    collection.Set("type", "spkSpriteCollectionData");
    collection.Set("spriteCollectionName", m_name);
    Value& materials = collection.Set("materials", Value::NewList());
    materials.Add(m_name);
    // A material that several sprites name is listed once.
    for (const Sprite& sprite : m_sprites)
        if (const Value* own = sprite.settings.Find("material"))
            if (std::ranges::find(materials.Items(), *own) == materials.Items().end()) materials.Add(*own);
    collection.Set("textures", Value::NewList()).Add(m_name);
    if (const Value* masks = m_settings.Find("masks")) collection.Set("usesPixelMasks", *masks);
    Value& definitions = collection.Set("spriteDefinitions", Value::NewList());
    // The order is that of m_sprites, so the place of a definition is the sprite's id.
    for (const Sprite& sprite : m_sprites) definitions.Add(Definition(sprite));
    AddKnown(collection, "attachPoints", "SpriteIDsWithAttachPoints", "SpriteDefinedAttachPoints",
             &SpriteSheet::AttachPoints);
    AddKnown(collection, "tileAnimation", "SpriteIDsWithAnimationSequences", "SpriteDefinedAnimationSequences",
             &SpriteSheet::TileAnimation);
    AddKnown(collection, "neighbors", "SpriteIDsWithNeighborDependencies", "SpriteDefinedIndexNeighborDependencies",
             &SpriteSheet::Neighbors);
    return collection;
}

// Some things are told of a few sprites only: their ids are one list, and what is told is another.
void SpriteSheet::AddKnown(Value& collection, std::string_view setting, const char* idsName, const char* dataName,
                           Value (SpriteSheet::*read)(const Sprite&) const) const {
    // The two lists grow together. If sprites 2 and 5 have the setting, the ids are 2 and 5, and
    // the data at the same places belongs to them.
    Value ids = Value::NewList(), data = Value::NewList();
    for (size_t i = 0; i < m_sprites.size(); ++i) {
        if (!m_sprites[i].settings.Find(setting)) continue;
        ids.Add(static_cast<int>(i));
        data.Add((this->*read)(m_sprites[i]));
    }
    collection.Set(idsName, std::move(ids));
    collection.Set(dataName, std::move(data));
}

// From a place in the picture, in pixels from its upper left corner, to one relative to the object, in units.
std::array<double, 2> SpriteSheet::PlaceOf(const Sprite& sprite, int x, int y) const {
    // The origin is counted from the lower left corner. Without one it is the middle of the lower
    // edge, on a whole pixel. In a frame of 16 by 20, the upper left corner then lies at -0.5,
    // 1.25.
    const Value* origin = sprite.settings.Find("origin");
    double originX = origin ? NumberAt(*origin, 0) : sprite.width / 2, originY = origin ? NumberAt(*origin, 1) : 0;
    return {(x - originX) / kPixelsPerUnit, (sprite.height - y - originY) / kPixelsPerUnit};
}

Value SpriteSheet::AttachPoints(const Sprite& sprite) const {
    Value points = Value::NewList();
    for (const auto& [name, place] : sprite.settings["attachPoints"].Entries()) {
        Value& point = points.Add(Value::NewMap());
        // Settings count y from the bottom, PlaceOf from the top, so it is turned round here. In a
        // frame 16 wide with no origin set, a point at 8, 4 comes out at 0, 0.25.
        auto [x, y] = PlaceOf(sprite, NumberAt(place, 0), sprite.height - NumberAt(place, 1));
        point.Set("name", name);
        point.Set("position", ListOf({x, y}));
        point.Set("angle", NumberAt(place, 2));
    }
    Value data = Value::NewMap();
    data.Set("attachPoints", std::move(points));
    return data;
}

// The sprites of its strip in turn; those that lie `apart` where it shows several things that move.
Value SpriteSheet::TileAnimation(const Sprite& sprite) const {
    const Value& settings = sprite.settings["tileAnimation"];
    auto strip = std::ranges::find_if(m_strips, [&](const auto& s) { return sprite.name.starts_with(s.first + "_"); });
    if (strip == m_strips.end()) Fail(settings, Format("'{0}' has only one frame", sprite.name));
    Value sequence = Value::NewMap();
    Value& entries = sequence.Set("entries", Value::NewList());
    const std::vector<int>& ids = strip->second;
    const Value* apart = settings.Find("apart");
    // At least 1, since the loop below divides by it and moves on by it.
    const size_t step = apart ? std::max(1, static_cast<int>(apart->AsInt())) : 1;
    const auto own = std::ranges::find_if(ids, [&](int id) { return m_sprites[id].name == sprite.name; });
    // Of six frames with `apart` 3, the second takes the second and the fifth; without it the step
    // is 1 and the loop begins at the first frame.
    for (size_t i = (own - ids.begin()) % step; i < ids.size(); i += step) {
        const int id = ids[i];
        Value& entry = entries.Add(Value::NewMap());
        entry.Set("entryIndex", id);
        if (const Value* time = settings.Find("frameTime")) entry.Set("frameTime", *time);
    }
    for (const auto& [key, value] : settings.Entries())
        if (key != "frameTime" && key != "apart") sequence.Set(key, value);
    return sequence;
}

// The tiles that must lie beside this one, by their directions.
Value SpriteSheet::Neighbors(const Sprite& sprite) const {
    Value neighbors = Value::NewList();
    for (const auto& [direction, name] : sprite.settings["neighbors"].Entries()) {
        // Content names the tile, the game gets its id, so the name must be that of a sprite in
        // this sheet.
        auto found = std::ranges::find(m_sprites, name.AsText(), &Sprite::name);
        if (found == m_sprites.end()) Fail(name, Format("there is no sprite '{0}'", name.AsText()));
        Value& neighbor = neighbors.Add(Value::NewMap());
        neighbor.Set("neighborDirection", direction);
        neighbor.Set("neighborIndex", static_cast<int>(found - m_sprites.begin()));
    }
    Value data = Value::NewMap();
    data.Set("neighborDependencies", std::move(neighbors));
    return data;
}

Value SpriteSheet::Definition(const Sprite& sprite) const {
    int width = sprite.picture.width, height = sprite.picture.height;
    auto [left, top] = PlaceOf(sprite, sprite.left, sprite.top);
    auto [right, bottom] = PlaceOf(sprite, sprite.left + width, sprite.top + height);
    auto [wholeLeft, wholeTop] = PlaceOf(sprite, 0, 0);
    double wholeWidth = sprite.width / kPixelsPerUnit, wholeHeight = sprite.height / kPixelsPerUnit;
    // Texture coordinates count from the bottom, rows of the atlas from the top. In an atlas 32
    // high, a picture 10 high at row 1 reaches from 0.96875 down to 0.65625.
    double uvLeft = double(sprite.atlasX) / m_atlas.width, uvRight = double(sprite.atlasX + width) / m_atlas.width;
    double uvTop = 1 - double(sprite.atlasY) / m_atlas.height;
    double uvBottom = 1 - double(sprite.atlasY + height) / m_atlas.height;

    Value definition = Value::NewMap();
    definition.Set("name", sprite.name);
    definition.Set("boundsDataCenter", ListOf({(left + right) / 2, (top + bottom) / 2}));
    // These are whole sizes, not halves. The untrimmed ones below are of the full frame, so
    // cutting off clear edges doesn't change them.
    definition.Set("boundsDataExtents", ListOf({right - left, top - bottom}));
    definition.Set("untrimmedBoundsDataCenter", ListOf({wholeLeft + wholeWidth / 2, wholeTop - wholeHeight / 2}));
    definition.Set("untrimmedBoundsDataExtents", ListOf({wholeWidth, wholeHeight}));
    definition.Set("texelSize", ListOf({1 / kPixelsPerUnit, 1 / kPixelsPerUnit}));
    definition.Set("position0", ListOf({left, bottom}));
    definition.Set("position1", ListOf({right, bottom}));
    definition.Set("position2", ListOf({left, top}));
    definition.Set("position3", ListOf({right, top}));
    Value& uvs = definition.Set("uvs", Value::NewList());
    // The corners come in the same order as the positions above: lower left, lower right, upper
    // left, upper right.
    for (double v : {uvBottom, uvTop})
        for (double u : {uvLeft, uvRight}) uvs.Add(ListOf({u, v}));
    definition.Set("material", m_name);
    // Comes last, so that a sprite's own material replaces that of the sheet.
    for (const auto& [key, value] : sprite.settings.Entries())
        if (!kOwnSettings.contains(key)) definition.Set(key, value);
    return definition;
}

// Every strip is one, and whatever sprites.yaml makes of them besides.
Value SpriteSheet::Clips() const {
    const Value& named = m_settings["clips"];
    std::vector<std::string> names;
    // A strip of one picture becomes a clip only if it is named exactly; a pattern with a star
    // doesn't do it.
    for (const auto& [name, sprites] : m_strips)
        if (sprites.size() > 1 || named.Find(name)) names.push_back(name);
    for (const auto& [pattern, settings] : named.Entries()) {
        bool isMeant = std::ranges::any_of(names, [&](const std::string& name) { return IsMeant(pattern, name); });
        // A name that means no strip can still be a clip of its own, made of the frames of the
        // strip it names. Without that it is taken for a mistake in writing.
        if (!isMeant && !settings.Find("strip")) Fail(settings, Format("there is no picture '{0}'", pattern));
        if (!isMeant) names.push_back(pattern);
    }
    Value library = Value::NewMap();
    library.Set("type", "spkSpriteAnimation");
    Value& clips = library.Set("clips", Value::NewList());
    for (const std::string& name : names) {
        // What "clip" says holds for all clips, and the settings of each go over it.
        Value settings = m_settings["clip"].IsMap() ? m_settings["clip"] : Value::NewMap();
        MergeMeant(settings, named, name);
        clips.Add(Clip(name, settings));
    }
    return library;
}

Value SpriteSheet::Clip(const std::string& name, const Value& settings) const {
    // A clip that names no strip shows the one with its own name.
    std::string stripName = settings["strip"].AsText(name);
    auto strip = m_strips.find(stripName);
    if (strip == m_strips.end()) Fail(settings["strip"], Format("there is no picture '{0}'", stripName));
    std::vector<int> order;
    // The order counts frames of the strip from 0 and may repeat or skip some. An empty one means
    // all of them in turn.
    for (const Value& place : settings["order"].Items()) order.push_back(static_cast<int>(place.AsInt()));
    if (order.empty())
        for (size_t i = 0; i < strip->second.size(); ++i) order.push_back(static_cast<int>(i));

    Value clip = Value::NewMap();
    clip.Set("name", name);
    Value& frames = clip.Set("frames", Value::NewList());
    for (size_t i = 0; i < order.size(); ++i) {
        // A negative number becomes a huge one in this cast, so it fails here as well.
        if (static_cast<size_t>(order[i]) >= strip->second.size())
            Fail(settings["order"], Format("'{0}' has no frame {1}", stripName, order[i]));
        Value& frame = frames.Add(Value::NewMap());
        frame.Set("spriteCollection", m_name);
        frame.Set("spriteId", strip->second[order[i]]);
        // Ranges count the places in the clip, not those in the strip: with the order 2, 0, the
        // range "0" is about the frame that shows the strip's third picture.
        for (const auto& [range, fields] : settings["frames"].Entries())
            if (IsInRange(static_cast<int>(i), range)) Merge(frame, fields);
    }
    for (const auto& [key, value] : settings.Entries())
        if (key != "strip" && key != "order" && key != "frames") clip.Set(key, value);
    return clip;
}
