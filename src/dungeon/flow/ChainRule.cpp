/*
 * Grows a string of room letters by replacing one occurrence of a rule's form at a time. A target
 * length is drawn first, then steps follow until it is reached, and mandatory rules have the last
 * word. Rule and place are both random, so the number and order of draws decide the result.
 */
#include "dungeon/flow/ChainRule.h"

#include "core/OrvikRandom.h"

RECORD(ChainRule, form, target, weight, mandatory);

std::string ChainGrammar::EvolveChainToCompletion(std::string chain, std::span<const ChainRule> rules, int minLength,
                                                  int maxLength) {
    int length = OrvikRandom::GenerationRandomRange(minLength, maxLength + 1);
    while (std::ssize(chain) < length) {
        size_t before = chain.size();
        chain = EvolveChain(chain, rules);
        // Mandatory rules can lengthen the chain past the drawn length. They have to run out of
        // matches for this to end.
        if (std::ssize(chain) >= length)
            while (true) {
                std::string next = EvolveChain(chain, rules, true);
                if (next == chain) break;
                chain = std::move(next);
            }
        // A round that leaves the length as it was ends the growth.
        if (chain.size() == before) break;
    }
    return chain;
}

std::string ChainGrammar::EvolveChain(const std::string& chain, std::span<const ChainRule> rules, bool onlyMandatory) {
    std::vector<const ChainRule*> candidates;
    // An empty form is left out because it would match everywhere and the search for places below
    // would not advance.
    for (const ChainRule& rule : rules)
        if ((rule.mandatory || !onlyMandatory) && !rule.form.empty() && chain.find(rule.form) != std::string::npos)
            candidates.push_back(&rule);
    const ChainRule* rule = candidates.empty() ? nullptr : SelectRuleByWeighting(candidates);
    if (!rule) return chain;

    std::vector<size_t> places;
    // Places don't overlap: "nn" is found in "nnn" once, at 0.
    for (size_t at = 0; (at = chain.find(rule->form, at)) != std::string::npos; at += rule->form.size())
        places.push_back(at);
    size_t place = places[OrvikRandom::GenerationRandomRange(0, static_cast<int>(places.size()))];
    return chain.substr(0, place) + rule->target + chain.substr(place + rule->form.size());
}

const ChainRule* ChainGrammar::SelectRuleByWeighting(std::span<const ChainRule* const> rules) {
    float total = 0, reached = 0;
    for (const ChainRule* rule : rules) total += rule->weight;
    // With weights 1 and 3, a random value of 0.5 gives 2, which is past the first rule's 1 and so
    // picks the second.
    float drawn = total * OrvikRandom::GenerationRandomValue();
    for (const ChainRule* rule : rules) {
        reached += rule->weight;
        if (drawn <= reached) return rule;
    }
    return nullptr;
}
