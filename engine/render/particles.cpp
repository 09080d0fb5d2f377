/*
 * Simulates the particles of one emitter and draws them in a single call. An update first lets new
 * ones be born, then ages and moves those alive, then removes the dead. Chance plays a part at
 * birth only: start and end are picked once and kept as a present value and a change per second. A
 * particle is drawn at birthplace plus source plus `at`, where the birthplace is kept in the space
 * that `style.place` names and taken back into the node's points when drawing.
 */
#include "engine/render/particles.h"

#include <random>

namespace engine {
namespace {

constexpr float degree = 3.14159265358979f / 180;
constexpr int mostParticles = 10000;
constexpr Blend additiveBlend{BlendFactor::sourceAlpha, BlendFactor::one};

// Never the game's generator: what is seen must not change how a fight goes.
float randomPart() {
    // One generator with the default seed serves all systems, so the sequence of numbers is the
    // same in each run.
    static std::minstd_rand generator;
    return std::uniform_real_distribution<float>(-1, 1)(generator);
}

// A value of 10 with a variance of 3 gives 7 to 13.
float pick(const Varied& varied) { return varied.value + varied.variance * randomPart(); }

// Without `clamp`, which lets through what is no number; endless values in a description end as such.
uint8_t toByte(float part) { return part > 0 ? static_cast<uint8_t>(std::min(part, 1.0f) * 255) : 0; }

}  // namespace

ParticleSystem* ParticleSystem::createWith(Texture* texture, const ParticleStyle& style) {
    return make<ParticleSystem>(texture, style);
}

ParticleSystem::ParticleSystem() { setAnchor({0.5f, 0.5f}); }

bool ParticleSystem::init(Texture* texture, const ParticleStyle& wanted) {
    if (wanted.total <= 0 || wanted.total > mostParticles) return false;
    texture_ = texture;
    style = wanted;
    scheduleUpdate();
    return true;
}

void ParticleSystem::setAdditive(bool additive) { setBlend(additive ? additiveBlend : Blend()); }

bool ParticleSystem::additive() const { return blend() == additiveBlend; }

void ParticleSystem::restart() {
    particles_.clear();
    elapsed_ = unborn_ = 0;
    emitting_ = true;
}

ParticleSystem::Change<float> ParticleSystem::pickChange(const Varied& start, const Varied& end, float life) {
    // Start 10, end 30 and a life of 4 give 10 now and 5 a second. `life` must be above zero,
    // which born() sees to.
    const float from = pick(start);
    return {from, (pick(end) - from) / life};
}

// Sizes and radii are never negative, so their ends can say "as at the start".
ParticleSystem::Change<float> ParticleSystem::pickGrowth(const Varied& start, const Varied& end, float life) {
    // Only the value marks the special case; the end's variance is then ignored. Taken literally,
    // the -1 would make the particle shrink to nothing.
    return end.value == ParticleStyle::sameAsStart ? Change<float>{pick(start), 0}
                                                   : pickChange(start, end, life);
}

ParticleSystem::Change<ParticleSystem::Tint> ParticleSystem::pickTint(const VariedColour& start,
                                                                      const VariedColour& end, float life) {
    const auto r = pickChange(start.r, end.r, life), g = pickChange(start.g, end.g, life),
               b = pickChange(start.b, end.b, life), a = pickChange(start.a, end.a, life);
    return {{r.now, g.now, b.now, a.now}, {r.perSecond, g.perSecond, b.perSecond, a.perSecond}};
}

// The node's origin in world points, in its parent's points, or zero for grouped particles, which
// so follow the node. draw() undoes the same transform.
Vec2 ParticleSystem::birthplace() const {
    switch (style.place) {
        case ParticlePlace::free:
            return toWorld({});
        case ParticlePlace::relative:
            return localTransform().apply(Vec2());
        case ParticlePlace::grouped:
            break;
    }
    return {};
}

ParticleSystem::Particle ParticleSystem::born() const {
    Particle particle{};
    // Variance can push a life to zero or below; the floor keeps the divisions by it finite.
    const float life = std::max(0.01f, pick(style.life));
    particle.life = life;
    particle.source = {pick(style.sourceX), pick(style.sourceY)};
    particle.birthplace = birthplace();
    particle.size = pickGrowth(style.startSize, style.endSize, life);
    particle.spin = pickChange(style.startSpin, style.endSpin, life);
    particle.tint = pickTint(style.startColour, style.endColour, life);
    const float angle = pick(style.angle) * degree;
    if (style.mode == EmitterMode::gravity) {
        particle.speed = Vec2{std::cos(angle), std::sin(angle)} * pick(style.speed);
        particle.radialAcceleration = pick(style.radialAcceleration);
        particle.tangentialAcceleration = pick(style.tangentialAcceleration);
    } else {
        particle.angle = {angle, pick(style.turnPerSecond) * degree};
        particle.radius = pickGrowth(style.startRadius, style.endRadius, life);
    }
    return particle;
}

void ParticleSystem::emit(float seconds) {
    // Fractions carry over between updates: 50 a second at 1/60 second adds 0.83, so the first
    // update bears none and the second one, leaving 0.67.
    unborn_ += style.emissionRate * seconds;
    // `style` is public and may have changed since init, so the total is limited again; a negative
    // one would become huge as size_t.
    const auto most = static_cast<size_t>(std::clamp(style.total, 0, mostParticles));
    while (unborn_ >= 1 && particles_.size() < most) {
        particles_.push_back(born());
        unborn_ -= 1;
    }
    unborn_ = std::min(unborn_, 1.0f);  // what found no room is not made up for later
    elapsed_ += seconds;
    // Only time spent emitting counts towards the duration. This step's births have already
    // happened.
    if (style.duration != ParticleStyle::forever && elapsed_ >= style.duration) stop();
}

void ParticleSystem::move(Particle& particle, float seconds) const {
    if (style.mode == EmitterMode::gravity) {
        // At the very source there is no outward direction, so only gravity pulls and a division
        // by zero is avoided.
        const float distance = particle.at.length();
        const Vec2 outwards = distance > 0 ? particle.at * (1 / distance) : Vec2();
        // Outwards turned a quarter counter-clockwise: (1, 0) becomes (0, 1).
        const Vec2 aside{-outwards.y, outwards.x};
        const Vec2 pull = Vec2{style.gravityX, style.gravityY} + outwards * particle.radialAcceleration +
                          aside * particle.tangentialAcceleration;
        // Speed changes before place, so this step's pull already counts in the movement.
        particle.speed = particle.speed + pull * seconds;
        particle.at = particle.at + particle.speed * seconds;
    } else {
        particle.angle.now += particle.angle.perSecond * seconds;
        particle.radius.now += particle.radius.perSecond * seconds;
        // The minus puts the particle opposite its angle: angle 0 and radius 50 give (-50, 0).
        particle.at = Vec2{std::cos(particle.angle.now), std::sin(particle.angle.now)} * -particle.radius.now;
    }
    // A negative size would turn the quad inside out.
    particle.size.now = std::max(0.0f, particle.size.now + particle.size.perSecond * seconds);
    particle.spin.now += particle.spin.perSecond * seconds;
    Tint &now = particle.tint.now, &change = particle.tint.perSecond;
    now = {now.r + change.r * seconds, now.g + change.g * seconds, now.b + change.b * seconds,
           now.a + change.a * seconds};
}

void ParticleSystem::update(float seconds) {
    // Births come first, so new particles age and move within the same update.
    if (emitting_) emit(seconds);
    for (Particle& particle : particles_) {
        particle.life -= seconds;
        if (particle.life > 0) move(particle, seconds);
    }
    const auto dead = [](const Particle& particle) { return particle.life <= 0; };
    particles_.erase(std::remove_if(particles_.begin(), particles_.end(), dead), particles_.end());
    // An empty system that still emits stays, since more may be born.
    if (!emitting_ && particles_.empty() && style.removeWhenFinished) removeFromParent();
}

void ParticleSystem::draw(Renderer& renderer, const Affine& world) {
    if (!texture_ || particles_.empty()) return;
    // Takes the birthplace back into the node's points, as the emitter stands now.
    const Affine back = style.place == ParticlePlace::free       ? worldTransform().inverse()
                        : style.place == ParticlePlace::relative ? localTransform().inverse()
                                                                 : Affine();
    std::vector<Quad> quads;
    quads.reserve(particles_.size());
    for (const Particle& particle : particles_) {
        const Tint& tint = particle.tint.now;
        // When opacity modifies colour, the colour is multiplied by alpha beforehand: red 1 at
        // alpha 0.5 becomes 127.
        const float strength = opacityModifiesColour() ? tint.a : 1;
        const ColourA colour(toByte(tint.r * strength), toByte(tint.g * strength), toByte(tint.b * strength),
                             toByte(tint.a));
        const Vec2 centre = back.apply(particle.birthplace) + particle.source + particle.at;
        // Spin is clockwise in degrees, while cosine and sine turn counter-clockwise, hence the
        // minus.
        const float half = particle.size.now / 2, angle = -particle.spin.now * degree;
        const Vec2 right = Vec2{std::cos(angle), std::sin(angle)} * half, up{-right.y, right.x};
        const Vec2 corners[] = {centre - right - up, centre + right - up, centre - right + up,
                                centre + right + up};
        Quad quad;
        for (int i = 0; i < 4; ++i) {
            const Vec2 at = world.apply(corners[i]);
            // Corners run lower left, lower right, upper left, upper right. Odd ones take the
            // right edge of the texture; the first two take 1 downwards, as the picture's top row
            // is at 0.
            quad.corners[i] = {at.x, at.y, colour, i % 2 ? 1.0f : 0.0f, i < 2 ? 1.0f : 0.0f};
        }
        quads.push_back(quad);
    }
    renderer.draw(material(texture_), quads.data(), quads.size());
}

}  // namespace engine
