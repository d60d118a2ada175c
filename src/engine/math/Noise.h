#pragma once

// Smooth random landscapes over the plane, the same on every machine. Hills and valleys are about 1 apart.
namespace Noise {
// 0 to 1; 0.5 wherever x and y are whole.
float Perlin(float x, float y);
// -1 to 1, with less of a grid in it.
float Simplex(float x, float y);
}  // namespace Noise
