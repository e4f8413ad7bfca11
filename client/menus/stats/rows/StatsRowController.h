#pragma once

#include "client/menus/stats/rows/StatsRowView.h"

/// The usual ways to fill a statistic row. Each starts from a plain row and lays it out; who hears its clicks stays. Texts are
/// finished ones, and a highlighted row is one's own.
namespace StatsRowController {

void ResetView(StatsRowView& view, bool showHighlight);

void LayoutLabelAndText(StatsRowView& view, std::string name, std::string textValue, bool highlight);
void LayoutLabelAndScore(StatsRowView& view, std::string name, float score, bool highlight);
void LayoutLabelAndTextAndSubtext(StatsRowView& view, std::string name, std::string textValue, std::string subText,
                                  bool highlight);

/// With the tribe's head, if the atlas of the heads is loaded.
void LayoutTribeAndText(StatsRowView& view, TribeData::Type tribe, SkinType skin, std::string textValue, bool highlight);
void LayoutTribeAndScore(StatsRowView& view, TribeData::Type tribe, SkinType skin, float score, bool highlight);

void LayoutTaskRow(StatsRowView& view, std::string taskName, std::string taskStatus, std::string taskDescription,
                   bool taskCompleted);

/// Somebody without a face is only an outline. An income of 0 and an empty rating are not shown.
void LayoutPlayerInfo(StatsRowView& view, const PlayerInfoIcon::LayoutInfo& iconLayoutInfo, std::string text, std::string value,
                      std::string subText, bool playerIsAlive, bool highlight, int32_t embassyIncome, std::string eloString);

/// A position below 0 is none; the avatar may be null.
void LayoutHighscoreRow(StatsRowView& view, std::string name, float score, int32_t position, const AvatarState* avatarState,
                        bool highlight);

} // namespace StatsRowController
