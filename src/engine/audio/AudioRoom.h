#pragma once

// What throws back the sounds of a place, as those of a floor do.
struct AudioRoom {
    float Volume = 0;       // against the sounds themselves
    float Seconds = 0.5f;   // until nothing is left
    float Size = 1;         // from 0.5 for a chamber to 2 for a nave
    float Dullness = 0.4f;  // of what comes back: 0 for tiles, 1 for felt
};
