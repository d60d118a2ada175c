#pragma once
#include <map>
#include <memory>

#include "IdIndex.h"
#include "Picture.h"
#include "engine/content/PackFile.h"

// The pictures of all that players can meet, for the encyclopedia: each is the sprite that its template begins with,
// and is named by its m_encounterGuid. Beside them stand the sprites of the sheet Dezavazoviv/Icons, under their own
// names.
class EncounterIcons {
public:
    static constexpr const char* kPack = "encounter_icons_001";

    void Add(const std::string& packName, std::shared_ptr<const PackFile> pack) { m_packs[packName] = std::move(pack); }
    // The file of the pack that holds the collection "Icons".
    std::string Write(const std::vector<IdIndex::Sprite>& sprites);

private:
    // A sheet as its pack has it.
    struct Sheet {
        Picture texture;
        Value definitions;
    };

    const Sheet* FindSheet(const std::string& packName, const std::string& name);
    void AddPicture(const std::string& name, const Sheet& sheet, const Value& definition);

    std::map<std::string, std::shared_ptr<const PackFile>> m_packs;
    std::map<std::string, std::unique_ptr<Sheet>> m_sheets;
    std::map<std::string, Picture> m_pictures;
};
