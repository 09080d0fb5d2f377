#pragma once
// Fire, smoke, sparks: many small pictures born at one place, each with a life of its own. How they behave
// is plain data, read from a description file and free to be changed or copied at any time.

#include "engine/render/texture.h"
#include "engine/scene/node.h"

namespace engine {

// Each particle draws its own: the value, give or take the variance.
struct Varied {
    float value = 0, variance = 0;
};

struct VariedColour {
    Varied r, g, b, a;  // 0 to 1
};

enum class EmitterMode {
    gravity,  // thrown out, then pulled
    radius    // circling the source
};

// Whether particles that are out stay behind when the emitter moves.
enum class ParticlePlace {
    free,      // they stay where they are in the world
    relative,  // they stay where they are in the emitter's parent
    grouped    // they move with the emitter
};

struct ParticleStyle {
    static constexpr float forever = -1;
    static constexpr float sameAsStart = -1;

    int total = 0;
    float emissionRate = 0;  // a second
    float duration = forever;
    Varied life, angle;  // seconds; degrees, counter-clockwise from the right
    Varied sourceX, sourceY;
    Varied startSize, endSize;  // end: may be sameAsStart
    Varied startSpin, endSpin;  // degrees, clockwise
    VariedColour startColour, endColour;
    EmitterMode mode = EmitterMode::gravity;
    ParticlePlace place = ParticlePlace::free;
    bool removeWhenFinished = false;

    // Gravity mode.
    float gravityX = 0, gravityY = 0;
    Varied speed, radialAcceleration, tangentialAcceleration;
    // Radius mode.
    Varied startRadius, endRadius;  // end: may be sameAsStart
    Varied turnPerSecond;
};

class ParticleSystem : public Node {
  public:
    // Null, with a log line, when the description or its picture cannot be loaded.
    static ParticleSystem* create(const std::string& plist);
    static ParticleSystem* createWith(Texture* texture, const ParticleStyle& style);

    ParticleSystem();
    bool init(Texture* texture, const ParticleStyle& style);

    ParticleStyle style;

    void setTexture(Texture* texture) { texture_ = texture; }
    Texture* texture() const { return texture_; }
    // Adds its light to what is below.
    void setAdditive(bool additive);
    bool additive() const;

    // No new particles; those that are out live on.
    void stop() { emitting_ = false; }
    void restart();
    bool emitting() const { return emitting_; }
    size_t count() const { return particles_.size(); }

    void update(float seconds) override;
    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownPicture() const override { return texture_ ? texture_->path() : std::string(); }

  private:
    struct Tint {
        float r, g, b, a;
    };
    // A value that goes evenly from start to end.
    template <class T>
    struct Change {
        T now, perSecond;
    };
    struct Particle {
        float life;
        Vec2 source, at;  // `at` counts from the source
        Vec2 birthplace;  // where the emitter was
        Change<float> size, spin;
        Change<Tint> tint;
        Vec2 speed;
        float radialAcceleration, tangentialAcceleration;
        Change<float> angle, radius;
    };
    static Change<float> pickChange(const Varied& start, const Varied& end, float life);
    static Change<float> pickGrowth(const Varied& start, const Varied& end, float life);
    static Change<Tint> pickTint(const VariedColour& start, const VariedColour& end, float life);
    void emit(float seconds);
    Particle born() const;
    void move(Particle& particle, float seconds) const;
    Vec2 birthplace() const;

    Ref<Texture> texture_;
    std::vector<Particle> particles_;
    float elapsed_ = 0, unborn_ = 0;
    bool emitting_ = true;
};

}  // namespace engine
