/*
 * Uploads and fetches highscores, tribe ratings and the count of singleplayer games. Operations
 * come in a plain form sent through Call and an Http form, which mostly goes through CallSignedIn.
 * UploadHighscores is the only method that reworks its model first, packing the game states when
 * compression is switched on.
 */
#include "backend/client/operations/Calls.h"
#include "base/LZ4Pickler.h"

// Text for the log only: a TribeType of 3 gives "3", and a missing one gives "none".
static std::string TribeText(const TribeHighscoresBindingModel& model)
{
    return model.TribeType ? std::to_string(*model.TribeType) : "none";
}

// The model is taken by value, so the packing changes this method's copy and the caller's game
// states stay as they were.
PendingResponse<ResponseViewModel> BackendAdapter::UploadHighscores(UploadHighscoresBindingModel model)
{
    LogDebug("Uploading highscores.");
    // Overwrites whatever the caller set, so that the flag sent along agrees with what the loop
    // below does to the bytes.
    model.LZ4Compressed = LZ4Options.UseLZ4Compression;
    // Goes through pointers so that the fields of the model itself are replaced. A missing state
    // is skipped and stays missing: with compression on and only the initial state present, that
    // one is packed and the flag is still true. The bytes must come in unpacked, since nothing
    // here checks for an earlier packing.
    for (auto* bytes : {&model.InitialGameStateData, &model.CurrentGameStateData})
        if (model.LZ4Compressed && *bytes) *bytes = LZ4Pickler::Pickle(**bytes, LZ4Pickler::Level::Fast);
    return Call(Operations::UploadHighscores, model);
}

// Neither the flag nor the game states are touched here; they go on as the caller filled them.
PendingResponse<ResponseViewModel> BackendAdapter::UploadHighscoresHttp(UploadHighscoresBindingModel model)
{
    LogDebug("Uploading highscores.");
    return CallSignedIn(Operations::UploadHighscoresHttp, std::move(model));
}

PendingResponseList<HighscoreViewModel> BackendAdapter::GetHighscores(TribeHighscoresBindingModel model)
{
    LogDebug("Retrieve highscores. TribeType: {0}", TribeText(model));
    return Call(Operations::GetHighscores, model);
}

// Uses Call although it is an Http form, unlike the uploads and the tribe ratings.
PendingResponseList<HighscoreViewModel> BackendAdapter::GetHighscoresHttp(TribeHighscoresBindingModel model)
{
    LogDebug("Retrieve highscores (httpclient). TribeType: {0}", TribeText(model));
    return Call(Operations::GetHighscoresHttp, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::UploadTribeRating(UploadTribeRatingBindingModel model)
{
    LogDebug("Uploading tribe rating.");
    return Call(Operations::UploadTribeRating, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::UploadTribeRatingHttp(UploadTribeRatingBindingModel model)
{
    LogDebug("Uploading tribe rating.");
    return CallSignedIn(Operations::UploadTribeRatingHttp, std::move(model));
}

PendingResponse<TribeRatingsViewModel> BackendAdapter::GetTribeRatings()
{
    LogDebug("Retrieving tribe ratings.");
    return Call(Operations::GetTribeRatings);
}

PendingResponse<TribeRatingsViewModel> BackendAdapter::GetTribeRatingsHttp()
{
    LogDebug("Retrieving tribe ratings.");
    return CallSignedIn(Operations::GetTribeRatingsHttp);
}

PendingResponse<ResponseViewModel> BackendAdapter::ClearTribeRatings()
{
    LogDebug("Clearing tribe ratings.");
    return Call(Operations::ClearTribeRatings);
}

PendingResponse<ResponseViewModel> BackendAdapter::ClearTribeRatingsHttp()
{
    LogDebug("Clearing tribe ratings.");
    return CallSignedIn(Operations::ClearTribeRatingsHttp);
}

PendingResponse<ResponseViewModel> BackendAdapter::UploadNumSingleplayerGames(UploadNumSingleplayerGamesBindingModel model)
{
    LogDebug("Uploading number of played singleplayer games.");
    return Call(Operations::UploadNumSingleplayerGames, model);
}

PendingResponse<ResponseViewModel> BackendAdapter::UploadNumSingleplayerGamesHttp(UploadNumSingleplayerGamesBindingModel model)
{
    LogDebug("Uploading number of played singleplayer games.");
    return CallSignedIn(Operations::UploadNumSingleplayerGamesHttp, std::move(model));
}
