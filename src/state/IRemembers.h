#pragma once

// A thing on the floor that has to do something once it remembers again, in a run that goes on.
struct IRemembers {
    virtual ~IRemembers() = default;
    virtual void GoOnAsRemembered() = 0;
};
