#pragma once
#include <string>
#include <vector>

// What players couldn't read or press on the screen as it was drawn last: texts that are cut off, stick out of their
// boxes or lie over each other, and controls below something else. With the dots per inch of a screen that is held in
// the hand, also what is too small there for eyes and thumbs.
std::vector<std::string> FindScreenFaults(int dotsPerInch = 0);
