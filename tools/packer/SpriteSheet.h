#pragma once
#include <array>
#include <filesystem>
#include <map>

#include "Picture.h"
#include "engine/core/Value.h"

// Makes a sprite collection of the pictures in a folder "Hero.sprites": one texture, where each of them has a
// transparent edge of a pixel, and the data that tell the game of the sprites, their material and their clips. The file
// sprites.yaml in the folder says what the pictures alone don't tell; content/README.md tells of it.
class SpriteSheet {
public:
    // The name is that by which the game knows the collection. Throws DataError, whose text names the file.
    SpriteSheet(const std::filesystem::path& folder, std::string name);
    // Of pictures that are known by name.
    SpriteSheet(std::string name, const std::map<std::string, Picture>& pictures);

    // The file whose settings those of the folder begin with, by their first line; empty for none.
    static std::filesystem::path BaseOf(const std::filesystem::path& folder);

    std::string TexturePng() const { return m_atlas.ToPng(); }
    Value Material() const;
    Value Collection() const;
    Value Clips() const;

private:
    struct Sprite {
        std::string name;
        Value settings;         // of sprites.yaml: for all, for its file, for itself
        Picture picture;        // without its empty border
        int width, height;      // with it
        int left = 0, top = 0;  // where the picture lies in it
        int atlasX = 0, atlasY = 0;
    };
    void CheckPatterns(const Value& byPattern) const;
    void ReadStrip(const std::filesystem::path& file);
    void Recolor(Picture& picture) const;
    void AddSprite(std::string name, const Picture& strip, int column, int width, const Value& settings);
    void Arrange();
    std::array<double, 2> PlaceOf(const Sprite& sprite, int x, int y) const;
    Value Definition(const Sprite& sprite) const;
    void AddKnown(Value& collection, std::string_view setting, const char* idsName, const char* dataName,
                  Value (SpriteSheet::*read)(const Sprite&) const) const;
    Value AttachPoints(const Sprite& sprite) const;
    Value TileAnimation(const Sprite& sprite) const;
    Value Neighbors(const Sprite& sprite) const;
    Value Clip(const std::string& name, const Value& settings) const;
    [[noreturn]] void Fail(const Value& at, const std::string& text) const;

    std::string m_name, m_fileName;
    Value m_settings;
    std::vector<Sprite> m_sprites;
    std::map<std::string, std::vector<int>> m_strips;  // the sprites of each file
    Picture m_atlas;
};
