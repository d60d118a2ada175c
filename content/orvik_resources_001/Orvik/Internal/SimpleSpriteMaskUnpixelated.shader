from: Orvik/Internal/SimpleSpriteMask
