#pragma once
#include "guikit/qvControl.h"

// Arranges the controls below it on a background: again whenever one comes, goes, moves, grows, hides or takes another
// place among them.
class qvContainer : public qvControl {
public:
    Ref<qvAtlas> atlas;
    std::string backgroundSprite;

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    void SetBackgroundSprite(const std::string& value) { Change(backgroundSprite, value); }

    void OnControlAdded(qvControl* child) override;
    void OnControlRemoved(qvControl* child) override;
    void OnRebuildRenderData() override;

protected:
    virtual void ArrangeControls() = 0;
    virtual Color32 BackgroundTint() const { return IsEnabled() ? color : disabledColor; }
    // Does something with the controls that is no reason to arrange them again.
    template <class Change>
    void WithoutArranging(Change change) {
        struct Ending {
            int& depth;
            ~Ending() { --depth; }
        } ending{++m_arrangingDepth};
        change();
    }
    void Arrange() {
        WithoutArranging([&] { ArrangeControls(); });
    }

private:
    void ListenTo(qvControl* child, bool listen);
    template <class T>
    void HandleChildChanged(qvControl* child, T value);

    int m_arrangingDepth = 0;
};
