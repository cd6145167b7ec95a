using Common;
using Engine;

namespace Client;

/// <summary>Tells the lobby what happens to the player's team, and opens its window.</summary>
public sealed class TeamManager : Component
{
    /// <summary>The modes whose teams have a window of their own, and the names of these windows in the same order.</summary>
    [Mode] public List<int> myClassIdList = [];
    [Window] public List<string> myTeamPanelNameList = [];

    public static TeamManager Instance { get; private set; } = null!;

    public event Action? OnTeamCreate, OnKicked, OnTransfer;

    /// <summary>Who has come, his side and his seat.</summary>
    public event Action<TeamPlayerInfo, int, int>? OnTeamJoin;

    public event Action<int>? OnTeamLeave, OnAskTeamSit;

    /// <summary>Who has taken which seat.</summary>
    public event Action<int, int>? OnTeamSit;

    public event Action<int, int>? OnTeamSwitch;

    /// <summary>The player has made a room, and the server tells of it in a moment.</summary>
    public bool HasJustCreatedTeam { get; set; }

    /// <summary>Whose invitations, and whose wishes for a seat, the player doesn't want to see again for now.</summary>
    public RecentRefusals DeclinedInvitations { get; } = new();
    public RecentRefusals DeclinedSeatRequests { get; } = new();

    public void FireTeamCreate() => OnTeamCreate?.Invoke();
    public void FireTeamJoin(TeamPlayerInfo info, int faction, int index) => OnTeamJoin?.Invoke(info, faction, index);
    public void FireTeamLeave(int playerId) => OnTeamLeave?.Invoke(playerId);
    public void FireTeamSit(int playerId, int index) => OnTeamSit?.Invoke(playerId, index);
    public void FireTeamSwitch(int playerId, int targetPlayerId) => OnTeamSwitch?.Invoke(playerId, targetPlayerId);
    public void FireTeamAskSit(int playerId) => OnAskTeamSit?.Invoke(playerId);
    public void FireTeamKicked() => OnKicked?.Invoke();
    public void FireTeamTransfer() => OnTransfer?.Invoke();

    /// <summary>Opens the room of the player's team.</summary>
    public void PopupTeamPanel() => TeamPanel.Popup(MeManager.MainTeam!, GetTeamWindow(MeManager.MainTeam!));

    public string GetTeamWindow(Team team) => myTeamPanelNameList.GetByKey(team.GameClassId, myClassIdList) ?? WindowName.TEAM_PANEL;

    /// <summary>Whether the player may have a team already. If not, he is told.</summary>
    public static bool CheckCanJoin()
    {
        if (MeManager.MainPlayer is not { } player) return false;
        if (!FunctionLimitManager.Instance.IsTeamLimit(player)) return true;
        BroadcastManager.Instance.SystemMsg(LanguageManager.Instance.GetText("msg_team_limit"));
        return false;
    }

    /// <summary>Goes into a team and opens its room, or tells that this can't be.</summary>
    public static void Join(int teamId) =>
        OperPlayerTeamJoin.DoOperation(teamId, (_, _) => EnterRoom(), (_, errCode) => ShowJoinError(errCode));

    /// <summary>Nothing of the way there stays open under the room.</summary>
    static void EnterRoom()
    {
        WindowManager.Instance.CloseAll();
        Instance.PopupTeamPanel();
    }

    static void ShowJoinError(int errCode)
    {
        // Whoever accepts an invitation has closed his own room, if he had one.
        if (MeManager.MainTeam != null && !WindowManager.Instance.HasWindowPopup()) Instance.PopupTeamPanel();
        MessageDialog.Popup(errCode switch
        {
            ErrCode.TEAM_FULL or ErrCode.PLAYER_FUNCTION_LIMIT => ErrUtils.ErrStr(errCode),
            ErrCode.PLAYER_MESSAGE_COOL_DOWN => LanguageManager.Instance.GetText("join_team_wait"),
            _ => LanguageManager.Instance.GetText("join_team_failed"),
        });
    }

    /// <summary>Joins the team whose code was scanned. An old code does nothing.</summary>
    public void HandleQRCode(string content)
    {
        if (int.TryParse(content, out var teamId)) OperPlayerTeamJoin.DoOperation(teamId, (_, _) => EnterRoom(), (_, _) => { });
    }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenStarted() => QRCodeManager.Instance.RegisterListener(QRCodeUtils.QR_TEAM, HandleQRCode);
    protected override void WhenDestroyed() => QRCodeManager.Instance.RemoveListener(QRCodeUtils.QR_TEAM);
}
