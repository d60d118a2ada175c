/*
 * Opens shared_base_001 to load the templates, and tries again at the next call if that fails.
 */
#include "run/PrefabDatabase.h"

#include "engine/content/Pack.h"

CLASS(PrefabDatabase, Asset, SuperReaper, RedudizaruzIvuThief);

PrefabDatabase* PrefabDatabase::Instance() {
    if (!s_instance)
        if (Pack* pack = Pack::Open("shared_base_001")) s_instance = pack->Load<PrefabDatabase>("PrefabDatabase");
    return s_instance;
}
