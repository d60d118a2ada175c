#pragma once
#include "text/actions/NpcAction.h"

// Asks something once and tells the machine the answer. With everyFrame the state doesn't end by itself.
class TestAction : public NpcAction {
public:
    bool everyFrame = false;

    void OnEnter() override {
        Test();
        if (!everyFrame) Finish();
    }

protected:
    virtual void Test() = 0;
};

// With everyFrame it asks again in each frame.
class RepeatedTestAction : public TestAction {
public:
    void OnUpdate() override { Test(); }
};

// Compares a number of the talking player's and sends all events that fit.
class ComparisonAction : public RepeatedTestAction {
public:
    ScriptFloat value;
    std::string greaterThan, greaterThanOrEqual, equal, lessThanOrEqual, lessThan;

    std::string ErrorCheck() override;

protected:
    virtual float Amount(PlayerController* player) const = 0;

private:
    void Test() override;
};
