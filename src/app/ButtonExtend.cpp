#include "app/ButtonExtend.h"

CLASS(ButtonExtend, Component);
