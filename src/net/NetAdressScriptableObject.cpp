/*
 * Names a region by searching the asset's pairs in order, so the first of two equal ids wins.
 */
#include "net/NetAdressScriptableObject.h"

CLASS(NetAdressScriptableObject, Asset, allAdressData);
RECORD(NetAdressData, regionId, adressName);

std::string NetAdressScriptableObject::GetAdressName(std::string_view regionId) const {
    for (const NetAdressData& data : allAdressData)
        if (data.regionId == regionId) return data.adressName;
    return {};
}
