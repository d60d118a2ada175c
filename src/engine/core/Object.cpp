/*
 * Gives objects their memory, with an ObjectHeader in front, and takes it back in two steps: the
 * destructor runs once, and the memory goes when no reference is left. Objects made while an
 * ObjectBlock exists share its memory as long as they fit. Nested blocks must end in reverse
 * order, since each restores the one before it.
 */
#include "engine/core/Object.h"

#include <array>
#include <new>

#include "engine/core/Class.h"

// As large as keeps what follows it aligned for every type.
struct alignas(16) ObjectBlockMemory {
    ObjectBlockMemory* nextFree = nullptr;
    // The ObjectBlock counts as one and each object in it as another, so the memory outlives
    // whichever leaves first.
    uint32_t users = 1;
    uint32_t steps;  // its size
};

namespace {
#if __has_feature(address_sanitizer)
constexpr bool kUsesBlocks = false;  // it watches every object for itself
#else
constexpr bool kUsesBlocks = true;
#endif
ObjectBlock* s_block = nullptr;

// Templates are copied over and over, so blocks are kept for the next of their size.
constexpr size_t kBlockStep = 128;
std::array<ObjectBlockMemory*, 64> s_freeBlocks;

ObjectBlockMemory* NewBlock(size_t room) {
    // With the 16 bytes of ObjectBlockMemory, a room of 1000 takes 1016 / 128 + 1 = 8 steps, or
    // 1024 bytes.
    size_t steps = (sizeof(ObjectBlockMemory) + room) / kBlockStep + 1;
    ObjectBlockMemory* free = steps < s_freeBlocks.size() ? s_freeBlocks[steps] : nullptr;
    if (free) s_freeBlocks[steps] = free->nextFree;
    return new (free ? free : ::operator new(steps * kBlockStep))
        ObjectBlockMemory{.steps = static_cast<uint32_t>(steps)};
}

void Leave(ObjectBlockMemory* block) {
    if (--block->users != 0) return;
    if (block->steps < s_freeBlocks.size())
        block->nextFree = std::exchange(s_freeBlocks[block->steps], block);
    else
        ::operator delete(block);
}

void FreeMemory(const Object* object) {
    ObjectHeader& header = ObjectHeader::Of(object);
    if (header.block)
        Leave(header.block);
    else
        ::operator delete(&header);
}
}  // namespace

ObjectBlock::ObjectBlock(size_t room) : m_outer(std::exchange(s_block, this)) {
    if (!kUsesBlocks) room = 0;
    m_memory = NewBlock(room);
    m_next = reinterpret_cast<char*>(m_memory + 1);
    m_end = m_next + room;
}

ObjectBlock::~ObjectBlock() {
    s_block = m_outer;
    Leave(m_memory);
}

// The size must come from RoomFor, a multiple of 16, or the next object would lie unaligned.
char* ObjectBlock::Take(size_t size) {
    if (m_next + size > m_end) return nullptr;
    ++m_memory->users;
    return std::exchange(m_next, m_next + size);
}

void* Object::operator new(size_t size, const ClassInfo& classInfo) {
    char* shared = s_block ? s_block->Take(ObjectBlock::RoomFor(size)) : nullptr;
    void* memory = shared ? shared : ::operator new(sizeof(ObjectHeader) + size);
    return new (memory) ObjectHeader{.classInfo = &classInfo, .block = shared ? s_block->m_memory : nullptr} + 1;
}

void Object::operator delete(void* memory) { FreeMemory(static_cast<Object*>(memory)); }

void Object::Free(const Object* object) {
    ObjectHeader& header = ObjectHeader::Of(object);
    if (header.state != ObjectState::Gone) {
        // References that the destructor itself takes and drops must not free the object a second time.
        header.references = 1;
        header.state = ObjectState::Gone;
        const_cast<Object*>(object)->~Object();
        // The destructor may have given out a reference that is still held. Its drop calls Free
        // again, which then finds Gone and frees only the memory.
        if (--header.references != 0) return;
    }
    FreeMemory(object);
}

void Object::Empty(Object* object) {
    ObjectHeader& header = ObjectHeader::Of(object);
    if (header.state == ObjectState::Gone) return;
    // Keeps the memory and its header until the destructor is through, even if that drops the last
    // other reference.
    AddReference(object);
    header.state = ObjectState::Gone;
    object->~Object();
    DropReference(object);
}
