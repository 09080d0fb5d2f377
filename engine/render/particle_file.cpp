// The description of a particle system: a property list of plain numbers, one key each.

#include "engine/base/log.h"
#include "engine/io/plist.h"
#include "engine/render/particles.h"

namespace engine {
namespace {

// Ties two keys of the file to the style member they fill. readStyle walks the table, so another
// property of this kind needs only another row.
struct VariedKey {
    const char* value;
    const char* variance;
    Varied ParticleStyle::*member;
};

// Keys must be spelled as in the file, even where value and variance are shortened differently.
// The larger radius is the start and the smaller the end, so circling particles normally close in
// on the source.
constexpr VariedKey variedKeys[] = {
    {"particleLifespan", "particleLifespanVariance", &ParticleStyle::life},
    {"angle", "angleVariance", &ParticleStyle::angle},
    {"sourcePositionx", "sourcePositionVariancex", &ParticleStyle::sourceX},
    {"sourcePositiony", "sourcePositionVariancey", &ParticleStyle::sourceY},
    {"startParticleSize", "startParticleSizeVariance", &ParticleStyle::startSize},
    {"finishParticleSize", "finishParticleSizeVariance", &ParticleStyle::endSize},
    {"rotationStart", "rotationStartVariance", &ParticleStyle::startSpin},
    {"rotationEnd", "rotationEndVariance", &ParticleStyle::endSpin},
    {"speed", "speedVariance", &ParticleStyle::speed},
    {"radialAcceleration", "radialAccelVariance", &ParticleStyle::radialAcceleration},
    {"tangentialAcceleration", "tangentialAccelVariance", &ParticleStyle::tangentialAcceleration},
    {"maxRadius", "maxRadiusVariance", &ParticleStyle::startRadius},
    {"minRadius", "minRadiusVariance", &ParticleStyle::endRadius},
    {"rotatePerSecond", "rotatePerSecondVariance", &ParticleStyle::turnPerSecond},
};

struct NumberKey {
    const char* key;
    float ParticleStyle::*member;
};

// A duration of -1 equals ParticleStyle::forever and needs no special case here.
constexpr NumberKey numberKeys[] = {
    {"duration", &ParticleStyle::duration},
    {"gravityx", &ParticleStyle::gravityX},
    {"gravityy", &ParticleStyle::gravityY},
};

// Both strings are only beginnings of keys; a name from colourParts completes them, as in
// "startColorRed" and "startColorVarianceRed".
struct ColourKey {
    const char* value;
    const char* variance;
    VariedColour ParticleStyle::*member;
};

constexpr ColourKey colourKeys[] = {
    {"startColor", "startColorVariance", &ParticleStyle::startColour},
    {"finishColor", "finishColorVariance", &ParticleStyle::endColour},
};

struct ColourPart {
    const char* name;
    Varied VariedColour::*member;
};

constexpr ColourPart colourParts[] = {{"Red", &VariedColour::r},
                                      {"Green", &VariedColour::g},
                                      {"Blue", &VariedColour::b},
                                      {"Alpha", &VariedColour::a}};

// The numbers that graphics libraries give to blend factors.
constexpr struct {
    int number;
    BlendFactor factor;
} blendNumbers[] = {
    {0, BlendFactor::zero},
    {1, BlendFactor::one},
    {768, BlendFactor::sourceColour},
    {769, BlendFactor::oneMinusSourceColour},
    {770, BlendFactor::sourceAlpha},
    {771, BlendFactor::oneMinusSourceAlpha},
    {772, BlendFactor::destinationAlpha},
    {773, BlendFactor::oneMinusDestinationAlpha},
    {774, BlendFactor::destinationColour},
    {775, BlendFactor::oneMinusDestinationColour},
};

// A number that is absent or not in the table yields `otherwise`.
BlendFactor blendFactor(const Value& number, BlendFactor otherwise) {
    for (const auto& entry : blendNumbers) {
        // The test of `number` matters because 0 is itself in the table: an absent entry must not
        // be taken for BlendFactor::zero.
        if (number && entry.number == number.integer()) return entry.factor;
    }
    return otherwise;
}

// Members without a key in the tables, such as `place` and `removeWhenFinished`, keep the defaults
// of ParticleStyle.
ParticleStyle readStyle(const Value& file) {
    ParticleStyle style;
    for (const VariedKey& key : variedKeys) {
        style.*key.member = {file[key.value].number(), file[key.variance].number()};
    }
    for (const NumberKey& key : numberKeys) style.*key.member = file[key.key].number();
    for (const ColourKey& key : colourKeys) {
        for (const ColourPart& part : colourParts) {
            style.*key.member.*part.member = {file[std::string(key.value) + part.name].number(),
                                              file[std::string(key.variance) + part.name].number()};
        }
    }
    // Every type but 1 counts as gravity.
    style.mode = file["emitterType"].integer() == 1 ? EmitterMode::radius : EmitterMode::gravity;
    // Not checked here: ParticleSystem::init refuses a total outside 1 to 10000, and create then
    // logs that the system cannot be made.
    style.total = file["maxParticles"].integer();
    // Births balance deaths at about the full total: 100 particles living 2 seconds need 50 a
    // second. Without a positive life the rate stays 0 and nothing is born until somebody sets
    // one.
    if (style.life.value > 0) style.emissionRate = static_cast<float>(style.total) / style.life.value;
    return style;
}

}  // namespace

ParticleSystem* ParticleSystem::create(const std::string& plist) {
    const Value file = readPlist(plist);
    if (!file) return nullptr;
    const std::string& picture = file["textureFileName"].text();
    if (picture.empty()) {
        log("particles " + plist + ": no picture is named");
        return nullptr;
    }
    // The picture is sought beside the description: "fx/fire.plist" gives "fx/". Without a slash,
    // npos + 1 wraps to 0 and the folder is empty.
    Texture* texture = textures().load(plist.substr(0, plist.find_last_of('/') + 1) + picture);
    ParticleSystem* system = texture ? createWith(texture, readStyle(file)) : nullptr;
    if (!system) {
        log("particles " + plist + ": cannot be made");
        return nullptr;
    }
    // The file tells where the emitter stands; particles are born there until somebody moves it.
    system->setPosition({system->style.sourceX.value, system->style.sourceY.value});
    // The position now holds this offset, and each particle adds its own source to the birthplace,
    // so keeping it would count it twice: 100 would show at 200. The variances stay and still
    // spread the births.
    system->style.sourceX.value = system->style.sourceY.value = 0;
    // Its default factors stand in, each on its own, where the file names none or an unknown one.
    const Blend usual;
    system->setBlend({blendFactor(file["blendFuncSource"], usual.source),
                      blendFactor(file["blendFuncDestination"], usual.destination)});
    return system;
}

}  // namespace engine
