#pragma once
// Values with a plain getter and setter, getNAME() and setNAME(): the names by which scripts know them.

#include <atomic>

#define PROPERTY(Type, Name, ...)                          \
  public:                                                  \
    Type const& get##Name() const { return Name##_; }      \
    void set##Name(Type const& value) { Name##_ = value; } \
                                                           \
  private:                                                 \
    Type Name##_{__VA_ARGS__};                             \
                                                           \
  public:

// The same for values that the network threads share.
#define SHARED_PROPERTY(Type, Name, ...)            \
  public:                                           \
    Type get##Name() const { return Name##_; }      \
    void set##Name(Type value) { Name##_ = value; } \
                                                    \
  private:                                          \
    std::atomic<Type> Name##_{__VA_ARGS__};         \
                                                    \
  public:
