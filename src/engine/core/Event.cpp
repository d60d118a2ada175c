/*
 * Holds the handlers of an event in a counted block that copies of a list and running calls share.
 * Add and Remove leave the handlers of a block as they are: they build a new one, put it in place
 * and release the old one, which is freed with its last user. Each block holds a reference to each
 * of its targets.
 */
#include "engine/core/Event.h"

#include <algorithm>
#include <cstdlib>
#include <new>

HandlerList::HandlerList(const HandlerList& other) : m_block(other.m_block) {
    if (m_block) ++m_block->users;
}

HandlerList& HandlerList::operator=(const HandlerList& other) {
    // Counting up before the release keeps the block alive when a list is assigned to itself.
    if (other.m_block) ++other.m_block->users;
    Release(std::exchange(m_block, other.m_block));
    return *this;
}

void HandlerList::Clear() { Release(std::exchange(m_block, nullptr)); }

HandlerList::Block* HandlerList::NewBlock(uint32_t count) {
    auto* block = static_cast<Block*>(std::malloc(sizeof(Block) + count * sizeof(Handler)));
    if (!block) throw std::bad_alloc();
    *block = {1, count};
    return block;
}

void HandlerList::Add(Object* target, AnyFunction function) {
    // Events that outlast their listeners, as static ones do, keep none who is gone.
    const auto isThere = [](const Handler& handler) { return handler.CanBeCalled(); };
    const auto count = m_block ? static_cast<uint32_t>(std::count_if(m_block->begin(), m_block->end(), isThere)) : 0;
    Block* block = NewBlock(count + 1);
    if (m_block) std::copy_if(m_block->begin(), m_block->end(), block->begin(), isThere);
    block->begin()[count] = {target, function};
    // The new block takes its references before the old one drops its own, so a target that stays
    // is held throughout.
    HoldTargets(block);
    Release(std::exchange(m_block, block));
}

void HandlerList::Remove(Object* target, AnyFunction function) {
    if (!m_block) return;
    Handler* found = nullptr;
    for (Handler& handler : *m_block)
        if (handler.target == target && handler.function == function) found = &handler;
    if (!found) return;

    Block* block = nullptr;
    if (m_block->count > 1) {
        block = NewBlock(m_block->count - 1);
        // From A B C without B, the inner copy writes A and returns the place after it, where the
        // outer one puts C.
        std::copy(found + 1, m_block->end(), std::copy(m_block->begin(), found, block->begin()));
        HoldTargets(block);
    }
    Release(std::exchange(m_block, block));
}

void HandlerList::HoldTargets(Block* block) {
    for (Handler& handler : *block)
        if (handler.target) Object::AddReference(handler.target);
}

void HandlerList::Release(Block* block) {
    if (!block || --block->users != 0) return;
    for (Handler& handler : *block)
        if (handler.target) Object::DropReference(handler.target);
    std::free(block);
}
