#include "guikit/qvLabel.h"

CLASS(qvLabel, qvControl, text);

void qvLabel::SetText(const std::string& value) { NotBuiltYet(); }
