using Common;
using Engine;

namespace Client;

/// <summary>Notifies the lobby of changes in the player's team, and opens the team's window.</summary>
public sealed class TeamManager : Component
{
    /// <summary>The modes that have their own team window.</summary>
    [Mode] public List<int> myClassIdList = [];

    /// <summary>The names of these windows, in the same order as the modes.</summary>
    [Window] public List<string> myTeamPanelNameList = [];

    public static TeamManager Instance { get; private set; } = null!;

    public event Action? OnTeamCreate, OnKicked, OnTransfer;

    /// <summary>Raised with the new player, their faction and their seat.</summary>
    public event Action<TeamPlayerInfo, int, int>? OnTeamJoin;

    public event Action<int>? OnTeamLeave, OnAskTeamSit;

    /// <summary>Raised with a player and their new seat.</summary>
    public event Action<int, int>? OnTeamSit;

    public event Action<int, int>? OnTeamSwitch;

    /// <summary>Whether the player has just created the team, so that its room opens without waiting for other windows to close.</summary>
    public bool HasJustCreatedTeam { get; set; }

    /// <summary>
    /// When each player can be invited again, in real seconds. All invite buttons share this, because a friend can be in several lists.
    /// </summary>
    public Dictionary<int, double> InviteExpiry { get; } = [];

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

    /// <summary>Returns whether the player has unlocked teams, and shows a message if not.</summary>
    public static bool CheckCanJoin()
    {
        if (MeManager.MainPlayer is not { } player) return false;
        if (!FunctionLimitManager.Instance.IsTeamLimit(player)) return true;
        BroadcastManager.Instance.SystemMsg(LanguageManager.Instance.GetText("msg_team_limit"));
        return false;
    }

    /// <summary>Joins a team and opens its room, or shows that this isn't possible.</summary>
    public static void Join(int teamId) => OperPlayerTeamJoin.DoOperation(teamId, static (_, _) => EnterRoom(), static (_, _) => ShowJoinError());

    /// <summary>Closes all other windows first, so that none stays open under the room.</summary>
    static void EnterRoom()
    {
        WindowManager.Instance.CloseAll();
        Instance.PopupTeamPanel();
    }

    static void ShowJoinError()
    {
        // Accepting an invitation closes the player's own room, so show it again.
        if (MeManager.MainTeam != null && !WindowManager.Instance.HasWindowPopup()) Instance.PopupTeamPanel();
        MessageDialog.PopupTranslated("join_team_failed");
    }

    /// <summary>Joins the team whose code was scanned. An outdated code does nothing.</summary>
    public void HandleQRCode(string content)
    {
        if (int.TryParse(content, out var teamId)) OperPlayerTeamJoin.DoOperation(teamId, (_, _) => EnterRoom(), (_, _) => { });
    }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        QRCodeManager.Instance.RegisterListener(QRCodeUtils.QR_TEAM, HandleQRCode);
        // The next login may be on another server, where the same ids belong to other players.
        CurrentPlayer.WhenLoggedOut(InviteExpiry.Clear);
    }

    protected override void WhenDestroyed() => QRCodeManager.Instance.RemoveListener(QRCodeUtils.QR_TEAM);
}
