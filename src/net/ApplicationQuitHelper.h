#pragma once
#include "engine/Core.h"

// Remembers that the application is about to end.
class ApplicationQuitHelper : public Component {
public:
    static inline bool Exist = false;
    static inline bool IsQuiting = false;
    static inline Ref<ApplicationQuitHelper> Instance;

    void WhenCreated() override;
    void WhenDestroyed() override;
    void WhenQuitting() override;
};
