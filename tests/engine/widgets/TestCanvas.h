/*
 * Builds a camera, a canvas and a hierarchy from YAML below it, then runs a frame so that the
 * content is ready for use.
 */
#pragma once
#include "../../TestMain.h"
#include "engine/content/Pack.h"
#include "engine/gfx/Camera.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/PointerReceiver.h"

// A canvas that fills the screen, a unit for each pixel, with a hierarchy from content on it.
struct TestCanvas {
    Camera* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    Canvas* canvas = nullptr;
    Transform* root = nullptr;

    explicit TestCanvas(std::string_view yaml) {
        camera->orthographicSize = 540;
        GameObject* object = GameObject::Create("Canvas");
        // Kept inactive until the camera is set, so that the canvas doesn't start without one.
        object->SetActive(false);
        object->AddComponent<PointerReceiver>();
        canvas = object->AddComponent<Canvas>();
        canvas->camera = camera;
        object->SetActive(true);
        root = GameObject::Instantiate(LoadTemplate(yaml), object->transform())->transform();
        RunFrames();
    }

    // Takes a path from the root of the content; null if nothing is there.
    template <class T>
    T* Find(std::string_view path) const {
        Transform* found = root->Find(path);
        return found ? found->gameObject()->GetComponent<T>() : nullptr;
    }
};
