#pragma once
#include "engine/Core.h"
#include "engine/core/Asset.h"
#include "engine/core/Dictionary.h"

// A list of what content has of one kind, enough to choose by. It is made when it is loaded, from the content itself.
template <class Entry>
class AssetBundleDatabase : public Asset {
public:
    std::vector<Ref<Entry>> Entries;

    // Null when there is none.
    Entry* InternalGetDataByGuid(std::string_view guid) const {
        const Ref<Entry>* entry = m_byGuid.Find(guid);
        return entry ? entry->Get() : nullptr;
    }
    // Lets go of the templates.
    virtual void DropReferences() {
        for (const Ref<Entry>& entry : Entries) entry->DropReference();
    }

protected:
    void AddEntry(Ref<Entry> entry) {
        if (!m_byGuid.Contains(entry->myGuid)) m_byGuid[entry->myGuid] = entry;
        Entries.push_back(std::move(entry));
    }

private:
    Dictionary<std::string, Ref<Entry>> m_byGuid;
};
