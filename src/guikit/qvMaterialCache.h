#pragma once

class Material;

// Copies of materials, so that each draw call of a frame has its own. The first one gets the material itself.
struct qvMaterialCache {
    static Material* Lookup(Material* baseMaterial);
    // Copies it anew, after it has changed.
    static void ForceUpdate(Material* baseMaterial);
    // Hands out the same ones again.
    static void Reset();
    static void Clear();
};
