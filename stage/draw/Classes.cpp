/*
 * Passes the drawable component classes to Know; a new one has to join this list.
 */
#include "stage/draw/Classes.h"

#include "stage/core/Template.h"
#include "stage/draw/Camera.h"
#include "stage/draw/DrawGroup.h"
#include "stage/draw/Line.h"
#include "stage/draw/Particles.h"
#include "stage/draw/Picture.h"
#include "stage/draw/Shape.h"

void KnowDrawing() { Know<Camera, DrawGroup, Line, Particles, Picture, Shape>(); }
