#pragma once
#include <algorithm>
#include <unordered_map>

// How much somebody may do at once, and then in each second.
struct Allowance {
    double atOnce = 0;
    double perSecond = 0;
};

// What somebody has left of it. Goes by a clock that nobody sets.
class Budget {
public:
    static double Now();

    // Takes nothing when it isn't enough.
    bool Take(const Allowance& allowance, double amount = 1) {
        Spend(allowance, 0);
        if (m_spent + amount > allowance.atOnce) return false;
        m_spent += amount;
        return true;
    }
    // For what has been done already, also beyond what is left.
    void Spend(const Allowance& allowance, double amount) {
        const double now = Now();
        m_spent = std::max(0.0, m_spent - (now - m_time) * allowance.perSecond) + amount;
        m_time = now;
    }
    bool IsWhole(const Allowance& allowance) const { return m_spent <= (Now() - m_time) * allowance.perSecond; }

private:
    double m_spent = 0;
    double m_time = 0;
};

// One for everybody, by his name or number.
template <class Who>
class Budgets {
public:
    explicit Budgets(const Allowance& allowance) : m_allowance(allowance) {}

    bool Take(const Who& who, double amount = 1) { return m_budgets[who].Take(m_allowance, amount); }
    void Spend(const Who& who, double amount) { m_budgets[who].Spend(m_allowance, amount); }
    // Those who have all of theirs back.
    void ForgetTheQuiet() {
        std::erase_if(m_budgets, [this](const auto& entry) { return entry.second.IsWhole(m_allowance); });
    }

private:
    Allowance m_allowance;
    std::unordered_map<Who, Budget> m_budgets;
};
