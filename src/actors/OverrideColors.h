#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// The colours that several sources lay over one body. That of the source that was added last shows, and the source
// "base" stands for the body's own colours.
class OverrideColors {
public:
    // A known source keeps its place.
    void Set(const std::string& source, Color color);
    void Remove(std::string_view source);
    bool Contains(std::string_view source) const;
    bool HasOnlyBase() const;
    // Adds the base when there is none.
    Color Current();
    void ShowOn(spkBaseSprite* sprite);

private:
    struct Layer {
        std::string source;
        Color color;
    };
    std::vector<Layer> m_layers;
};
