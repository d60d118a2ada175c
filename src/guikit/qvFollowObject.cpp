/*
 * Moves a control each frame to where a world object appears on screen, and orders such controls
 * by distance. WhenEnabled finds the camera, control and manager and registers with the sorter, or
 * disables the component when something is missing. The sorter is one shared component, created at
 * the first registration, that hands out draw orders from a static list.
 */
#include "guikit/qvFollowObject.h"

#include "engine/gfx/Camera.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvFollowObject, Component, mainCamera, attach, offset);
CLASS(qvFollowObjectSorter, Component);

Vector3 qvFollowObject::ConvertWorldSpaces(Vector3 inPoint, Camera* inCamera, Camera* outCamera) {
    // The viewport is common to both cameras: what is at its middle for one is put at its middle
    // for the other.
    return outCamera->ViewportToWorld(inCamera->WorldToViewport(inPoint));
}

void qvFollowObject::WhenEnabled() {
    if (!mainCamera) mainCamera = qvGame::WorldCamera();
    m_control = GetComponent<qvControl>();
    if (!mainCamera)
        Log::Error("The main camera that {0} needs can't be determined", Name());
    else if (!m_control)
        Log::Error("No control on the object {0}", Name());
    else if (!attach)
        Log::Warning("Configuration incomplete: {0}", Name());
    m_manager = m_control ? m_control->GetManager() : nullptr;
    if (mainCamera && attach && m_manager)
        qvFollowObjectSorter::Register(this);
    else
        SetEnabled(false);
}

void qvFollowObject::WhenDisabled() { qvFollowObjectSorter::Unregister(this); }

void qvFollowObject::ForceUpdate() {
    WhenEnabled();
    EachFrame();
}

void qvFollowObject::EachFrame() {
    if (!attach || !mainCamera || !m_manager) {
        SetEnabled(false);
        return;
    }
    Vector3 place = ConvertWorldSpaces(attach->transform()->Position() + offset, mainCamera, m_manager->RenderCamera());
    // In whole pixels of the game.
    const float step = m_control->PixelsToUnits() * qvGame::Zoom();
    transform()->SetPosition(QuantizeFloor(Vector3(place.x, place.y), step));
}

// --- The order ---

void qvFollowObjectSorter::Register(qvFollowObject* follow) {
    if (!s_instance) {
        s_instance = GameObject::Create("Follow Object Sorter")->AddComponent<qvFollowObjectSorter>();
        // Records left from a sorter that is gone would otherwise be carried over.
        s_list.clear();
    }
    auto isIts = [&](const FollowSortRecord& record) { return record.follow == follow; };
    if (std::ranges::none_of(s_list, isIts))
        s_list.push_back({.follow = follow, .control = follow->GetComponent<qvControl>()});
}

void qvFollowObjectSorter::Unregister(qvFollowObject* follow) {
    std::erase_if(s_list, [&](const FollowSortRecord& record) { return record.follow.Identity() == follow; });
}

void qvFollowObjectSorter::EachFrame() {
    int lowest = INT32_MAX;
    for (FollowSortRecord& record : s_list) {
        if (!record.follow || !record.control || !record.follow->attach || !record.follow->mainCamera) continue;
        Vector3 way =
            record.follow->mainCamera->transform()->Position() - record.follow->attach->transform()->Position();
        record.distance = way.SqrMagnitude();
        lowest = std::min(lowest, record.control->ZOrder());
    }
    if (lowest == INT32_MAX) return;
    // Farthest first, ties in their former order. Controls with orders 5, 7 and 9 and squared
    // distances 100, 400 and 25 get 6, 5 and 7.
    std::ranges::stable_sort(s_list, std::greater(), &FollowSortRecord::distance);
    // A copy, so the loop stays valid if SetZOrder leads to a change of the list.
    std::vector<FollowSortRecord> sorted = s_list;
    for (const FollowSortRecord& record : sorted)
        if (record.control) record.control->SetZOrder(lowest++);
}
