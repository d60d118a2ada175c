/*
 * Turns the shop's state into JSON text and back. Serialize walks the characters and writes the
 * looks of each through Written; Deserialize goes the same way in reverse and makes them through
 * ReadSkin. The two directions share nothing but the key names, so a key that is renamed or added
 * must change in both, and a renamed one no longer matches text that is already stored.
 */
#include "online/ShopData.h"

#include "engine/core/Value.h"

// Enums go out as plain numbers, so a new numbering of theirs would change what stored text means.
static Value Written(const RoleSkinData& skin) {
    Value value = Value::NewMap();
    value.Set("id", skin.id);
    value.Set("ForRole", static_cast<int>(skin.ForRole));
    value.Set("canUse", skin.canUse);
    value.Set("name", skin.name);
    value.Set("iconStr", skin.iconStr);
    value.Set("price", skin.price);
    value.Set("needDebris", skin.needDebris);
    value.Set("currentDebris", skin.currentDebris);
    value.Set("playerSkinState", static_cast<int>(skin.playerSkinState));
    return value;
}

static Ref<RoleSkinData> ReadSkin(const Value& value) {
    auto skin = New<RoleSkinData>();
    skin->id = static_cast<int>(value["id"].AsInt());
    skin->ForRole = static_cast<PlayableCharacters>(value["ForRole"].AsInt());
    skin->canUse = value["canUse"].AsBool();
    skin->name = value["name"].AsText();
    skin->iconStr = value["iconStr"].AsText();
    skin->price = static_cast<int>(value["price"].AsInt());
    skin->needDebris = static_cast<int>(value["needDebris"].AsInt());
    skin->currentDebris = static_cast<int>(value["currentDebris"].AsInt());
    skin->playerSkinState = static_cast<PlayerSkinState>(value["playerSkinState"].AsInt());
    return skin;
}

std::string ShopData::Serialize() const {
    Value roles = Value::NewMap();
    for (const auto& [character, role] : roleData) {
        // A JSON key is text, so character 3 is stored under "3". Set gives back the value inside
        // the map, so what is set below lands in it.
        Value& value = roles.Set(std::to_string(static_cast<int>(character)), Value::NewMap());
        value.Set("playerFlag", static_cast<int>(role.playerFlag));
        value.Set("roleIsLock", role.roleIsLock);
        value.Set("LeftIcon", role.LeftIcon);
        Value& skins = value.Set("roleSkinData", Value::NewList());
        for (const RoleSkinData* skin : role.roleSkinData) skins.Add(Written(*skin));
    }
    Value all = Value::NewMap();
    all.Set("roleData", std::move(roles));
    return ToJson(all);
}

ShopData ShopData::Deserialize(std::string_view json) {
    ShopData data;
    const Value all = ParseJson(json);
    for (const auto& [number, value] : all["roleData"].Entries()) {
        // The reverse of to_string: "3" gives 3 again. A key that doesn't begin with a number
        // would give 0.
        const auto character = static_cast<PlayableCharacters>(std::atoi(number.c_str()));
        RoleShopData& role = data.roleData[character];
        role.playerFlag = static_cast<PlayableCharacters>(value["playerFlag"].AsInt());
        role.roleIsLock = value["roleIsLock"].AsBool();
        role.LeftIcon = value["LeftIcon"].AsText();
        for (const Value& skin : value["roleSkinData"].Items()) role.roleSkinData.push_back(ReadSkin(skin));
    }
    return data;
}
