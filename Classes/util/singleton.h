#pragma once
// The one instance of a service. It comes into being at its first use and goes when the game exits: there,
// and in destructors, ask `exists()` first.

template <class T>
class Singleton {
  public:
    static T* instance() {
        if (!instance_) new T();
        return static_cast<T*>(instance_);
    }
    static bool exists() { return instance_ != nullptr; }
    static void destroy() { delete instance_; }

    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

  protected:
    // Known before the rest of it is built: what a service creates may already ask for it.
    Singleton() { instance_ = this; }
    virtual ~Singleton() { instance_ = nullptr; }

  private:
    static inline Singleton* instance_ = nullptr;
};
