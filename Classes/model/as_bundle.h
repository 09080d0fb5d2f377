#pragma once
// Arguments that one screen leaves for the next: up to 32 typed values by key. What was taken out stays
// allocated until its place is used again, so that the taker can read it.

#include <cstddef>
#include <cstdint>
#include <memory>

#include "engine/base/geometry.h"

enum class ASBundleType { none, character = 1, shortInt, integer, point, string, object, ownedObject };

using ASBundleRelease = void (*)(void** data);

struct ASBundle {
    static constexpr int slots = 32;
    struct Entry {
        int key = 0;
        // The value itself for the small types; else `data` points to it.
        union {
            void* data = nullptr;
            int integer;
            engine::Vec2 point;
        };
        ASBundleType type = ASBundleType::none;
        ASBundleRelease releaseFn = nullptr;
        Entry() {}
    };
    uint32_t mask = 0;  // the slots that hold a live value
    std::unique_ptr<Entry[]> entries;
};

void ASBundle_Init(ASBundle* bundle);
void ASBundle_Destory(ASBundle* bundle);
void ASBundle_ClearEntry(ASBundle* bundle, int index);
void ASBundle_ClearEntryByKey(ASBundle* bundle, int key);

// A key is never stored twice. False when 32 others are there.
bool ASBundle_PutChar(ASBundle* bundle, int key, char value);
bool ASBundle_PutShort(ASBundle* bundle, int key, short value);
bool ASBundle_PutInt(ASBundle* bundle, int key, int value);
bool ASBundle_PutPoint(ASBundle* bundle, int key, engine::Vec2 value);
bool ASBundle_PutString(ASBundle* bundle, int key, const char* text);
bool ASBundle_PutObject(ASBundle* bundle, int key, const void* source, size_t size);
bool ASBundle_PutObjectEx(ASBundle* bundle, int key, void* object, ASBundleRelease release);

// The slot, or -1.
int ASBundle_IsExist(const ASBundle* bundle, int key);
// Null when absent. Unless kept, the value is taken out and its slot is free for the next put.
const ASBundle::Entry* ASBundle_GetData(ASBundle* bundle, int key, bool keep);
