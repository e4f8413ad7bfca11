#include "AllRecords.h"

namespace {

/// Stands for whatever a member is initialised from.
struct Anything {
    template<class T> operator T() const;
};

template<class T, size_t... PLACES> constexpr bool TakesInitialisers(std::index_sequence<PLACES...>)
{
    return requires { T{(void(PLACES), Anything())...}; };
}

template<class T, class Owner, class Value, class... Marks> constexpr bool IsOwn(const Field<Owner, Value, Marks...>&)
{
    return std::same_as<T, Owner>;
}

template<class T> constexpr bool ListsEveryMember()
{
    constexpr size_t own = FIELDS<T>([](const auto&... field) { return (size_t(IsOwn<T>(field)) + ... + 0); });
    constexpr bool hasBase =
        std::derived_from<T, IServerResponseData> || own < FIELDS<T>([](const auto&... field) { return sizeof...(field); });
    return !TakesInitialisers<T>(std::make_index_sequence<own + hasBase + 1>());
}

template<class... T> std::vector<RecordType> MakeTypes()
{
    static_assert((ListsEveryMember<T>() && ...), "A record has a member that its list of fields lacks.");
    return {{Describe<T>(), []() -> std::shared_ptr<void> { return std::make_shared<T>(); }, HoldsCredential<T>()}...};
}

} // namespace

const std::vector<RecordType>& AllRecords()
{
    static const auto types = MakeTypes<
        ResponseViewModel, BoolResponseViewModel, GuidResponseViewModel, QuennoriaCommandViewModel, SendCommandBindingModel,
        PlayerBindingModel, CreateGameBindingModel, JoinGameBindingModel, SpectateGameBindingModel, GetGameViewModelBindingModel,
        GetGameSpectateViewModelBindingModel, GetGameDataBindingModel, StartGameBindingModel, PickTribeBindingModel,
        RespondToInvitationBindingModel, ResignBindingModel, SetParticipationDoneBindingModel,
        SetParticipationHasFailedParseBindingModel, KickBindingModel, RemindPlayerBindingModel, SkipTurnBindingModel,
        SaveGameBindingModel, RecentGamesBindingModel, FinishedGameBindingModel, SubmitMatchmakingBindingModel,
        SubscribeToGameBindingModel, UnsubscribeToGameBindingModel, SubscribeToGameSummariesBindingModel,
        SubscribeToGameParticipantsStatusesBindingModel, SubscribeToTournamentsBindingModel, UnsubscribeToTournamentsBindingModel,
        GameContext, GameViewModel, ParticipatorViewModel, PlayerRankingViewModel, GameResultViewModel, GameSummaryViewModel,
        MatchmakingGameSummaryViewModel, MatchmakingSubmissionViewModel, GameListingViewModel, GameDataViewModel,
        PublicGameSummary, HealthCheckViewModel, GameStateViewModel, CommandArrayViewModel, PlayerResignedViewModel,
        PlayerSkippedViewModel, TournamentPersonalUpdatedViewModel, LobbyGameViewModel, GetLobbyInvitationsViewModel,
        CreateLobbyBindingModel, UpdateLobbySettingsBindingModel, ModifyPlayersInLobbyBindingModel, RespondToLobbyInvitation,
        ChangeTribeInLobbyModel, SubscribeToLobbyBindingModel, GetLobbyBindingModel, StartLobbyBindingModel,
        ActivateLobbyLinkInvitationsBindingModel, DeleteLobbyBindingModel, UploadHighscoresBindingModel,
        TribeHighscoresBindingModel, HighscoreViewModel, PlayerHighscoreViewModel, TribeRatingViewModel, TribeRatingsViewModel,
        UploadTribeRatingBindingModel, UploadNumSingleplayerGamesBindingModel, LeagueViewModel,
        WeeklyChallengeTemplateMetadataViewModel, WeeklyChallengeHighscoreViewModel, LeagueHighscoreViewModel,
        WeeklyChallengeEntryViewModel, WeeklyChallengeViewModel, WeeklyChallengeStartViewModel, WeeklyChallengeBindingModel,
        UploadWeeklyChallengeGameBindingModel, AdminLeagueViewModel, AdminWeeklyChallengeTemplateMetadataViewModel,
        AdminModifyLeagueBindingModel, AdminModifyWeeklyChallengeTemplateBindingModel, AdminMoveUsersBetweenLeaguesBindingModel,
        StartBindingModel, StartViewModel, GetNewsBindingModel, NewsItem, NewsObject, VersioningBindingModel,
        VersionEnabledStatus, VersioningViewModel, TimerSettings, NotificationMessage,
        SteamNotificationsModels::RequestSteamNotificationsBindingModel,
        SteamNotificationsModels::RequestSteamNotificationsResponse, SteamNotificationsModels::KeyValue,
        SteamNotificationsModels::MessageSection, SteamNotificationsModels::UserSection, SteamNotificationsModels::CreateSession,
        SteamNotificationsModels::CreateSessionResponse, SteamNotificationsModels::UpdateSession,
        SteamNotificationsModels::DeleteSession, SteamNotificationsModels::GetNotificationStateSession,
        SteamNotificationsModels::GetNotificationState, SteamNotificationsModels::GetNotificationStateResponseSession,
        SteamNotificationsModels::GetNotificationStateInnerResponse, SteamNotificationsModels::GetNotificationStateResponse,
        ClientGameVersionViewModel, PlayerStatus, ExternalGameSettings, TournamentGameSettingsViewModel,
        TournamentMemberViewModel, TournamentPlacement, TournamentTopMemberViewModel, TournamentPersonalViewModel,
        TournamentViewModel, TournamentListViewModel, GetTournamentListBindingModel, SignupTournamentBindingModel,
        ConfirmTournamentBindingModel, LeaveTournamentBindingModel, TournamentMatchmakingOffer,
        TournamentMatchmakingParticipation, TournamentMatchmakingQueueViewModel, JoinMatchmakingResponse, MatchmakingStatus,
        MatchmakingWrapper, JoinTournamentMatchmakingBindingModel, LeaveTournamentMatchmakingBindingModel,
        RespondTournamentMatchmakingBindingModel, LadderViewModel, RecurringLadderViewModel, LadderPlacementViewModel,
        LadderPlacementsViewModel, LadderMatchViewModel, LadderMatchesViewModel, GetLadderMatchesBindingModel,
        JoinLadderBindingModel, CmStartOAuthFlowBindingModel, CmStartOAuthFlowResponse, CmConnectChallengermodeBindingModel,
        CmLinkAccountBindingModel, CmLinkAccountResponse, ChallengermodeConnectionStatus, UserViewModel,
        ChallengermodePlayerStateSummary, ChallengermodeGameStateSummary, GeneralResults, CompetitorResultData,
        Api::PublicGameSettings, Api::CmCreateGameBindingModel, Api::CreateGameResponse, Api::CmStartGameBindingModel,
        Api::StartGameResponse, Api::CmLinkAccountBindingModel, Api::CmLinkAccountResponse, LoginBaseBindingModel,
        LoginGooglePlayBindingModel, LoginGameCenterBindingModel, LoginGameCenterV2BindingModel, LoginTeslaBindingModel,
        LoginNintendoServiceAccountBindingModel, SteamAuthTicket, SteamLoginBindingModel, LoginFakeBindingModel,
        NotificationTokenBindingModel, NotificationTokenViewModel, QuennoriaUserViewModel, QuennoriaFriendViewModel,
        PlayersStatusesResponse, QuennoriaToken, JwtPayload, SearchUsersBindingModel, FriendRequestBindingModel,
        AllowsFriendRequestsBindingModel, AvatarBindingModel, SteamTicketResponseData, SteamTicketResponseError,
        SteamTicketResponse, SteamTicketResponseRoot, SteamPlayerSummary, SteamPlayerSummariesResponse,
        SteamPlayerSummariesResponseRoot, GoogleToken, TeslaToken, GoogleTokenInfo, GooglePlayUserInfo, LoginAdminBindingModel,
        RegisterAdminBindingModel, AdminRegisterKeyModel, QuennoriaAdminToken, AdminUserSearchBindingModel,
        UserInAdminPanelViewModel, AdminUserSearchViewModel, AdminUserEditGetBindingModel, AdminUserEditGetViewModel,
        AdminChangeDisplayNameBindingModel, AdminToggleHasLockedDisplayNameBindingModel, AdminRemoveUserBindingModel,
        AdminRemoveFriendshipBindingModel, AdminHideGameBindingModel, AdminTeslaReportBindingModel, TeslaReportRow,
        AdminTeslaReportViewModel>();
    return types;
}
