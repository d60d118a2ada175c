#pragma once
#include "engine/content/Pack.h"

// Content by the path with which code and other content name it: "Global VFX/BlankVFX" stands in the common pack, or in
// the pack of the file that names it; "enemies_base_001:Kin" says in which pack it stands.
struct Resources {
    // Null in silence when there is none. The types are those of Pack::Load.
    template <class T>
    static T* Load(std::string_view path) {
        return static_cast<T*>(Load(path, ClassInfoOf<T>));
    }
    static Object* Load(std::string_view path, const ClassInfo& type, Pack* nearest = nullptr) {
        return AskPacks(path, nearest, [&](Pack& pack, std::string_view name) { return pack.Load(name, type); });
    }

    // Asks the packs in which the path may stand, the nearest first, until one has an answer.
    template <class Ask>
    static auto AskPacks(std::string_view path, Pack* nearest, Ask ask) -> decltype(ask(*nearest, path)) {
        if (size_t colon = path.find(':'); colon != std::string_view::npos) {
            Pack* pack = Pack::Open(path.substr(0, colon));
            if (!pack) return {};
            return ask(*pack, path.substr(colon + 1));
        }
        if (nearest)
            if (auto answer = ask(*nearest, path)) return answer;
        Pack* common = Pack::Open(kCommonPack);
        if (!common || common == nearest) return {};
        return ask(*common, path);
    }
};
