#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"

template <class Entry>
class AssetBundleDatabase : public Asset {
public:
    std::vector<Ref<Entry>> Entries;

    // Null when there is none.
    Entry* InternalGetDataByGuid(std::string_view guid) const {
        for (const Ref<Entry>& entry : Entries)
            if (entry && entry->myGuid == guid) return entry;
        return nullptr;
    }
    // Lets go of the templates.
    virtual void DropReferences() {
        for (const Ref<Entry>& entry : Entries)
            if (entry) entry->DropReference();
    }
};
