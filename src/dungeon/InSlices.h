#pragma once

// Does as many steps of this work in each frame as fit into the time that the making of a floor has there.
Routine InSlices(Routine work);
