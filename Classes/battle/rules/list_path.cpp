/*
 * Keeps cells sorted by the F of their nodes, lowest first, in a chain of blocks of fixed size.
 * Inserting finds the block and place, makes room if the block is full and shifts the cells
 * behind; taking moves the front of the first block on. Blocks are linked by index, so the links
 * hold when the vector grows, and emptying the list keeps them for reuse.
 */
#include <algorithm>

#include "Classes/battle/rules/path_find.h"

void ListPath::makeEmpty() {
    first_ = none;
    used_ = 0;
}

int ListPath::newBlock(int next) {
    if (used_ == static_cast<int>(blocks_.size())) blocks_.emplace_back();
    Block& block = blocks_[used_];
    block.next = next;
    // A reused block still holds its old bounds.
    block.begin = block.end = block.highest = 0;
    return used_++;
}

// The end when every F in it is lower; then its bound is exact again.
int ListPath::placeIn(Block& block, int F) const {
    int highest = 0;
    for (int place = block.begin; place < block.end; ++place) {
        const int other = nodes_[block.cells[place]].F;
        // A new cell goes before those with an equal F, so of equals the latest is taken first.
        if (other >= F) return place;
        highest = std::max(highest, other);
    }
    block.highest = highest;
    return block.end;
}

// Of a full block: what has been taken from its front is room, else half of it moves on.
void ListPath::makeRoom(int& block, int& place) {
    if (Block& full = blocks_[block]; full.begin > 0) {
        std::copy(full.cells + full.begin, full.cells + full.end, full.cells);
        place -= full.begin;
        full.end -= full.begin;
        full.begin = 0;
        return;
    }
    constexpr int kept = blockSize / 2;
    const int added = newBlock(blocks_[block].next);
    // Looked up only now, because newBlock may have moved all blocks in memory.
    Block &full = blocks_[block], &rest = blocks_[added];
    std::copy(full.cells + kept, full.cells + blockSize, rest.cells);
    rest.end = blockSize - kept;
    rest.highest = full.highest;
    full.end = kept;
    full.next = added;
    if (place <= kept) return;
    // With a blockSize of 16, place 11 becomes place 3 of the added block; place 8 stays at the
    // end of the first.
    place -= kept;
    block = added;
}

void ListPath::insertByF(int cell) {
    const int F = nodes_[cell].F;
    if (first_ == none) first_ = newBlock(none);
    int block = first_, place;
    while (true) {
        Block& candidate = blocks_[block];
        // The bound may be too high after cells were taken or a block was split. That costs a
        // needless scan but does not misplace a cell.
        place = candidate.highest >= F ? placeIn(candidate, F) : candidate.end;
        if (place < candidate.end || candidate.next == none) break;
        block = candidate.next;
    }
    if (blocks_[block].end == blockSize) makeRoom(block, place);
    Block& target = blocks_[block];
    std::copy_backward(target.cells + place, target.cells + target.end, target.cells + target.end + 1);
    target.cells[place] = cell;
    ++target.end;
    target.highest = std::max(target.highest, F);
}

int ListPath::takeFirst() {
    // The list must not be empty. A used-up block leaves the chain and is not filled again before
    // makeEmpty.
    Block& block = blocks_[first_];
    const int cell = block.cells[block.begin++];
    if (block.begin == block.end) first_ = block.next;
    return cell;
}
