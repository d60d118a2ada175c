#include "ui/HUDGC.h"

CLASS(HUDGC, Component);
