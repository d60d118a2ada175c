/*
 * Keeps the list of loaded scenes and carries each load from request to waking. Load only queues;
 * ActivateLoaded reads the content in one call and hands it to Activate in a later one, which
 * unloads the old scenes unless the load is additive. The lasting scene is static and stays first
 * in s_loaded, so searches look there before anywhere else.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <memory>

#include "engine/core/Log.h"
#include "engine/scene/Errors.h"
#include "engine/scene/Time.h"

namespace {
Scene s_lasting("Lasting");
std::vector<Scene*> s_loaded = {&s_lasting};
Scene* s_active = nullptr;
std::vector<Ref<SceneLoad>> s_loads;

// Goes depth first, a parent before its children. An inactive object hides its whole branch.
template <class Accept>
GameObject* FindBelow(const std::vector<Transform*>& transforms, Accept accept) {
    for (const Transform* transform : transforms) {
        GameObject* object = transform->gameObject();
        if (!object->IsActive()) continue;
        if (accept(object)) return object;
        if (GameObject* found = FindBelow(transform->Children(), accept)) return found;
    }
    return nullptr;
}

template <class Accept>
GameObject* FindInScenes(Accept accept) {
    for (const Scene* scene : s_loaded)
        if (GameObject* found = FindBelow(scene->Roots(), accept)) return found;
    return nullptr;
}
}  // namespace

bool (*Scenes::Read)(const std::string&, std::vector<GameObject*>&) = nullptr;

Scene* Scenes::Active() {
    // There is no active scene before the first full load or after the active one was unloaded, so
    // an empty one is made on demand.
    if (!s_active) s_loaded.push_back(s_active = new Scene("Empty"));
    return s_active;
}

Scene* Scenes::Lasting() { return &s_lasting; }

const std::vector<Scene*>& Scenes::Loaded() { return s_loaded; }

Scene* Scenes::Find(std::string_view name) {
    auto found = std::ranges::find(s_loaded, name, &Scene::Name);
    return found == s_loaded.end() ? nullptr : *found;
}

SceneLoad* Scenes::Load(std::string name, bool isAdditive) {
    return s_loads.emplace_back(New<SceneLoad>(std::move(name), isAdditive)).Get();
}

bool Scenes::IsLoading() { return !s_loads.empty(); }

void Scenes::ActivateLoaded() {
    // A copy, because Activate takes loads out of s_loads and the listeners may add new ones.
    std::vector<Ref<SceneLoad>> loads = s_loads;
    for (const Ref<SceneLoad>& load : loads) {
        // Asked before reading, so that a load read in this call wakes in the next one at the
        // earliest.
        if (load->m_isRead && load->m_isActivationAllowed) {
            Activate(*load);
        } else if (!load->m_isRead) {
            // Set even if reading fails: the error is logged once, and the load still completes.
            load->m_isRead = true;
            if (!Read || !Read(load->m_name, load->m_objects)) Log::Error("There is no scene '{0}'", load->m_name);
        }
    }
}

void Scenes::Activate(SceneLoad& load) {
    std::erase(s_loads, &load);
    if (!load.m_isAdditive) {
        // Must come before the new scene enters s_loaded, or that would be unloaded too.
        UnloadAllBut(&s_lasting);
        Time::NoteLevelLoad();
    }
    auto* scene = new Scene(load.m_name);
    s_loaded.push_back(scene);
    if (!load.m_isAdditive) s_active = scene;
    // All objects get their scene and their place among the roots before the first one wakes.
    for (GameObject* object : load.m_objects) {
        object->SetScene(scene);
        scene->m_roots.push_back(object->transform());
    }
    for (Ref<GameObject> object : load.m_objects) {
        if (!object) continue;
        object->m_isTemplate = false;
        object->UpdateActivity();
    }
    // Set before the listeners run, so that they find the load done and its progress at 1.
    load.m_isDone = true;
    GuardCallback([&] { load.OnCompleted(&load); });
}

// Relies on DestroyNow taking the object out of m_roots. The lasting scene is emptied but neither
// deleted nor taken off the list.
void Scenes::Unload(Scene* scene) {
    while (!scene->m_roots.empty()) scene->m_roots.front()->gameObject()->DestroyNow();
    if (scene == &s_lasting) return;
    std::erase(s_loaded, scene);
    if (scene == s_active) s_active = nullptr;
    delete scene;
}

// The object must have no parent and must already be in a scene. The old list is cleaned first,
// since SetScene changes m_scene.
void Scenes::Move(GameObject* root, Scene* scene) {
    std::erase(root->m_scene->m_roots, root->transform());
    root->SetScene(scene);
    scene->m_roots.push_back(root->transform());
}

void Scenes::UnloadAll() {
    // Objects of a waiting load have not been put among a scene's roots by Activate, so unloading
    // scenes would miss them.
    for (const Ref<SceneLoad>& load : std::exchange(s_loads, {}))
        for (GameObject* object : load->m_objects) object->DestroyNow();
    UnloadAllBut(nullptr);
}

void Scenes::UnloadAllBut(Scene* kept) {
    std::vector<Scene*> old = s_loaded;
    for (Scene* scene : old)
        if (scene != kept) Unload(scene);
}

// A bare name is sought at every depth, but a path starts at the roots: "Canvas/Window" takes the
// root "Canvas" and asks it for "Window". Find returns inactive objects too, hence the check on
// the result.
GameObject* FindObject(std::string_view path) {
    size_t end = path.find('/');
    std::string_view name = path.substr(0, end);
    if (end == std::string_view::npos) return FindInScenes([&](GameObject* object) { return object->Name() == name; });
    for (const Scene* scene : s_loaded) {
        for (const Transform* root : scene->Roots()) {
            if (root->Name() != name || !root->gameObject()->IsActive()) continue;
            Transform* found = root->Find(path.substr(end + 1));
            if (found && found->gameObject()->IsActive()) return found->gameObject();
        }
    }
    return nullptr;
}

GameObject* FindObjectWithTag(std::string_view tag) {
    return FindInScenes([&](GameObject* object) { return object->Tag() == tag; });
}
