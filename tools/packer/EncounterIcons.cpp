/*
 * Sprites are cut out of the sheets of many packs and joined into one new sheet, which is returned
 * as the bytes of a pack. Write gathers the pictures by name in m_pictures, using FindSheet to
 * load each sheet once and AddPicture to cut. Packs must be added before Write, because a sheet
 * that was not found is remembered as missing.
 */
#include "EncounterIcons.h"

#include <algorithm>
#include <cmath>

#include "SpriteSheet.h"
#include "engine/content/PackWriter.h"
#include "engine/content/ValueBytes.h"

std::string EncounterIcons::Write(const std::vector<IdIndex::Sprite>& sprites) {
    if (const Sheet* own = FindSheet(std::string(kCommonPack), "Dezavazoviv/Icons"))
        for (const Value& definition : own->definitions.Items())
            AddPicture(definition["name"].AsText(), *own, definition);
    // A sprite whose sheet or definition cannot be found is passed over and simply has no picture
    // in the result.
    for (const IdIndex::Sprite& sprite : sprites) {
        const Sheet* sheet = FindSheet(sprite.packName, sprite.collection);
        if (!sheet) continue;
        auto isMeant = [&](const Value& definition) { return definition["name"].AsText() == sprite.name; };
        auto definition = std::ranges::find_if(sheet->definitions.Items(), isMeant);
        if (definition != sheet->definitions.Items().end()) AddPicture(sprite.guid, *sheet, *definition);
    }

    // The map hands over its pictures in order of name, whatever the order of the sprites.
    SpriteSheet icons("Icons", m_pictures);
    PackWriter writer;
    writer.Add(PackWriter::Describe("Icons.asset.yaml"), icons.Collection());
    writer.Add(PackWriter::Describe("Icons.material.asset.yaml"), icons.Material());
    writer.Add(PackWriter::Describe("Icons.png"), icons.TexturePng(), "Icons.png");
    return writer.Write();
}

// The result belongs to m_sheets and may be null. A name with a colon carries its own pack:
// "a:Coins" asked for from pack b is looked up as Coins in a. What a pack lacks is then sought in
// the common pack.
const EncounterIcons::Sheet* EncounterIcons::FindSheet(const std::string& packName, const std::string& name) {
    size_t colon = name.find(':');
    if (colon != std::string::npos) return FindSheet(name.substr(0, colon), name.substr(colon + 1));
    // The entry is made empty at first and stays so if nothing is found, so the pack is not
    // searched a second time.
    auto [known, isNew] = m_sheets.try_emplace(packName + ":" + name);
    if (isNew && m_packs.contains(packName)) {
        const PackEntry *texture = nullptr, *collection = nullptr;
        for (const PackEntry& entry : m_packs[packName]->Entries()) {
            if (entry.name != name) continue;
            if (entry.ending == "png") texture = &entry;
            if (entry.ending == kDataAsset) collection = &entry;
        }
        // A sheet needs both its texture and its data under the same name; one alone counts as not
        // found.
        if (texture && collection)
            known->second = std::make_unique<Sheet>(
                Sheet{Picture::FromPng(texture->bytes, name), FromBytes(collection->bytes)["spriteDefinitions"]});
    }
    if (!known->second && packName != kCommonPack) return FindSheet(std::string(kCommonPack), name);
    return known->second.get();
}

void EncounterIcons::AddPicture(const std::string& name, const Sheet& sheet, const Value& definition) {
    // Rounding to the nearest keeps a share that falls a hair short of a whole pixel from losing
    // that pixel.
    auto pixel = [](const Value& share, int size) { return static_cast<int>(std::lround(share.AsFloat() * size)); };
    const Picture& texture = sheet.texture;
    const std::vector<Value>& corners = definition["uvs"].Items();
    if (corners.size() != 4) return;
    const int left = pixel(corners[0].Items()[0], texture.width), right = pixel(corners[3].Items()[0], texture.width);
    // Corner 0 is the lower left and corner 3 the upper right, with v counted from below, while
    // rows count from the top. In a texture 256 high, v of 0.5 and 0.75 give pixels 128 and 192,
    // so bottom is 128 and top is 64.
    const int top = texture.height - pixel(corners[3].Items()[1], texture.height);
    const int bottom = texture.height - pixel(corners[0].Items()[1], texture.height);
    Picture picture(right - left, bottom - top);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) picture.At(x, y) = texture.At(left + x, top + y);
    // A later picture of the same name replaces the earlier one, so an encounter's sprite wins
    // over one from the icon sheet.
    m_pictures.insert_or_assign(name, std::move(picture));
}
