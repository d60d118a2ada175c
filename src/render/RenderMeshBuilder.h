#pragma once

struct RenderMeshBuilder {
    // Where the tile map that is being built lies on the floor, in cells. Who builds one elsewhere sets it back to 0.
    static inline int CurrentCellXOffset = 0;
    static inline int CurrentCellYOffset = 0;
};
