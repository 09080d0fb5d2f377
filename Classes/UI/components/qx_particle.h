#pragma once
// Particles from a description file.

#include "engine/render/particles.h"

using QXParticle = engine::ParticleSystem;
