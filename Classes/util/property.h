#pragma once
// Values with a plain getter and setter, getNAME() and setNAME(): the names by which scripts know them.

#define PROPERTY(Type, Name, ...)                          \
  public:                                                  \
    Type const& get##Name() const { return Name##_; }      \
    void set##Name(Type const& value) { Name##_ = value; } \
                                                           \
  private:                                                 \
    Type Name##_{__VA_ARGS__};                             \
                                                           \
  public:
