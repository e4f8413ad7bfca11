#pragma once

#include <string>
#include <vector>

/// The gallery shows what the engine layer can do and what the game looks like, one subject at a time. A subject is a function in a
/// file of its own; declare it here and name it in the table of main.cpp. What it throws is printed, and the program ends with exit
/// code 1.
using Arguments = std::vector<std::string>;

int ShowTemplate(const Arguments& arguments);
int ShowObjects(const Arguments& arguments);
int ShowDrawing(const Arguments& arguments);
int ShowCanvas(const Arguments& arguments);
int ShowScreens(const Arguments& arguments);
int ShowClip(const Arguments& arguments);
int ShowKit(const Arguments& arguments);
int ShowInput(const Arguments& arguments);
int ShowSprites(const Arguments& arguments);
int ShowUnits(const Arguments& arguments);
int ShowMatch(const Arguments& arguments);
int ShowHud(const Arguments& arguments);
int ShowCompetitive(const Arguments& arguments);
int ShowPortraits(const Arguments& arguments);
int ShowPreviews(const Arguments& arguments);
int ShowWeekly(const Arguments& arguments);
int ShowStars(const Arguments& arguments);
int ComparePictures(const Arguments& arguments);
