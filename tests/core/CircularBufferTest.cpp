/*
 * Fills small ring buffers beyond their capacity and checks order, lookup, resizing, insertion and
 * removal, always reading the values from the oldest to the newest.
 */
#include "core/CircularBuffer.h"

#include <gtest/gtest.h>

static std::vector<int> ValuesOf(const CircularBuffer<int>& buffer) {
    std::vector<int> values;
    for (int value : buffer) values.push_back(value);
    return values;
}

static CircularBuffer<int> Filled(int capacity, const std::vector<int>& values) {
    CircularBuffer<int> buffer(capacity);
    for (int value : values) buffer.Enqueue(value);
    return buffer;
}

TEST(CircularBufferTest, KeepsTheLastValues) {
    CircularBuffer<int> buffer = Filled(4, {1, 2, 3, 4});
    // A full buffer gives back the value that it overwrites.
    EXPECT_EQ(buffer.Enqueue(5), 1);
    EXPECT_EQ(ValuesOf(buffer), (std::vector{2, 3, 4, 5}));
    // Positions count from the oldest value, so 4 is at 2 in {2, 3, 4, 5}.
    EXPECT_EQ(buffer.IndexOf(4), 2);
    EXPECT_EQ(buffer.IndexOf(1), -1);
    EXPECT_THROW(buffer[4], std::out_of_range);
    // Shrinking keeps the oldest values and drops the newest.
    buffer.SetCapacity(2);
    EXPECT_EQ(ValuesOf(buffer), (std::vector{2, 3}));
    EXPECT_EQ(buffer.Dequeue(), 2);
    buffer.Enqueue(6);
    EXPECT_EQ(ValuesOf(buffer), (std::vector{3, 6}));
    buffer.Clear();
    EXPECT_THROW(buffer.Dequeue(), std::logic_error);
}

TEST(CircularBufferTest, InsertsAndRemoves) {
    CircularBuffer<int> roomy = Filled(5, {1, 2, 3}), full = Filled(3, {1, 2, 3}), shorter = Filled(3, {0, 1, 2, 3});
    roomy.Insert(1, 9);
    EXPECT_EQ(ValuesOf(roomy), (std::vector{1, 9, 2, 3}));
    // Inserting into a full buffer pushes out the oldest value: {1, 9, 2, 3} loses its 1.
    full.Insert(1, 9);
    EXPECT_EQ(ValuesOf(full), (std::vector{9, 2, 3}));
    shorter.RemoveAt(1);
    EXPECT_EQ(ValuesOf(shorter), (std::vector{1, 3}));
}
