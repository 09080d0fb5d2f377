/*
 * Stores typed values in a fixed array of slots, with a bit mask that tells which of them are
 * live. Puts go through insert, which picks a slot and releases what it still held; lookups go by
 * key. Taking a value out only clears its bit, so its memory goes later, on reuse or destruction.
 * ASBundle_Init has to come before the first put.
 */
#include "Classes/model/as_bundle.h"

#include <cstdlib>
#include <cstring>

namespace {

void ReleaseDefaultEntryData(void** data) {
    std::free(*data);
    *data = nullptr;
}

bool isLive(const ASBundle& bundle, int index) { return bundle.mask >> index & 1u; }

// The key's own place, live or not; else the first free one, else -1.
int GetInsertPostion(const ASBundle& bundle, int key) {
    int free = -1;
    for (int i = 0; i < ASBundle::slots; ++i) {
        // Looks on past free slots, because the key may stand further back: with slot 2 free and
        // the key in slot 7 the answer is 7, and the old value gets replaced.
        if (bundle.entries[i].key == key) return i;
        if (free < 0 && !isLive(bundle, i)) free = i;
    }
    return free;
}

// Null when the bundle is full.
ASBundle::Entry* insert(ASBundle* bundle, int key, ASBundleType type, ASBundleRelease release = nullptr) {
    const int index = GetInsertPostion(*bundle, key);
    if (index < 0) return nullptr;
    // Runs the release of the old value, be it replaced now or taken out earlier.
    ASBundle_ClearEntry(bundle, index);
    bundle->mask |= 1u << index;
    ASBundle::Entry& entry = bundle->entries[index];
    entry.key = key;
    entry.type = type;
    entry.releaseFn = release;
    return &entry;
}

// The number sits in the entry itself, so there is nothing to release.
bool putInteger(ASBundle* bundle, int key, ASBundleType type, int value) {
    ASBundle::Entry* entry = insert(bundle, key, type);
    if (entry) entry->integer = value;
    return entry;
}

// The bundle owns the copy; the caller's source may go after the call.
bool putCopy(ASBundle* bundle, int key, ASBundleType type, const void* source, size_t size) {
    ASBundle::Entry* entry = insert(bundle, key, type, ReleaseDefaultEntryData);
    if (entry) entry->data = std::memcpy(std::malloc(size), source, size);
    return entry;
}

}  // namespace

void ASBundle_Init(ASBundle* bundle) {
    bundle->mask = 0;
    // Replacing the array runs no releaseFn: a bundle in use needs ASBundle_Destory first.
    bundle->entries = std::make_unique<ASBundle::Entry[]>(ASBundle::slots);
}

void ASBundle_Destory(ASBundle* bundle) {
    // Visits the slots whatever their bits say, since values taken out are still allocated.
    // Without entries there is nothing to clear, so a second call does no harm.
    for (int i = 0; bundle->entries && i < ASBundle::slots; ++i) ASBundle_ClearEntry(bundle, i);
    bundle->entries.reset();
    bundle->mask = 0;
}

void ASBundle_ClearEntry(ASBundle* bundle, int index) {
    ASBundle::Entry& entry = bundle->entries[index];
    if (entry.releaseFn) entry.releaseFn(&entry.data);
    entry.key = 0;
    entry.data = nullptr;
    entry.type = ASBundleType::none;
    entry.releaseFn = nullptr;
}

void ASBundle_ClearEntryByKey(ASBundle* bundle, int key) {
    for (int i = 0; i < ASBundle::slots; ++i)
        if (bundle->entries[i].key == key) return ASBundle_ClearEntry(bundle, i);
}

bool ASBundle_PutChar(ASBundle* bundle, int key, char value) {
    return putInteger(bundle, key, ASBundleType::character, value);
}
bool ASBundle_PutShort(ASBundle* bundle, int key, short value) {
    return putInteger(bundle, key, ASBundleType::shortInt, value);
}
bool ASBundle_PutInt(ASBundle* bundle, int key, int value) {
    return putInteger(bundle, key, ASBundleType::integer, value);
}

bool ASBundle_PutPoint(ASBundle* bundle, int key, engine::Vec2 value) {
    ASBundle::Entry* entry = insert(bundle, key, ASBundleType::point);
    if (entry) entry->point = value;
    return entry;
}

bool ASBundle_PutString(ASBundle* bundle, int key, const char* text) {
    // Null becomes a live entry with null data, so the key exists.
    if (!text) return insert(bundle, key, ASBundleType::string);
    return putCopy(bundle, key, ASBundleType::string, text, std::strlen(text) + 1);
}

bool ASBundle_PutObject(ASBundle* bundle, int key, const void* source, size_t size) {
    return putCopy(bundle, key, ASBundleType::object, source, size);
}

bool ASBundle_PutObjectEx(ASBundle* bundle, int key, void* object, ASBundleRelease release) {
    ASBundle::Entry* entry = insert(bundle, key, ASBundleType::ownedObject, release);
    // Ownership passes only here: when the bundle is full, the object stays with the caller.
    if (entry) entry->data = object;
    return entry;
}

int ASBundle_IsExist(const ASBundle* bundle, int key) {
    for (int i = 0; i < ASBundle::slots; ++i)
        if (isLive(*bundle, i) && bundle->entries[i].key == key) return i;
    return -1;
}

const ASBundle::Entry* ASBundle_GetData(ASBundle* bundle, int key, bool keep) {
    const int index = ASBundle_IsExist(bundle, key);
    if (index < 0) return nullptr;
    // Taking slot 2 from mask 101 leaves 001; key, data and releaseFn stay for the reader.
    if (!keep) bundle->mask &= ~(1u << index);
    return &bundle->entries[index];
}
