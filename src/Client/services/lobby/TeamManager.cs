using Common;
using Engine;

namespace Client;

/// <summary>Tells the lobby what happens to the player's team, and opens its window.</summary>
public sealed class TeamManager : Component
{
    /// <summary>The modes whose teams have a window of their own, and the names of these windows in the same order.</summary>
    public List<int> myClassIdList = [];
    public List<string> myTeamPanelNameList = [];

    public static TeamManager Instance { get; private set; } = null!;

    public event Action? OnTeamCreate, OnKicked, OnTransfer;

    /// <summary>Who has come, his side and his seat.</summary>
    public event Action<TeamPlayerInfo, int, int>? OnTeamJoin;

    public event Action<int>? OnTeamLeave, OnAskTeamSit;

    /// <summary>Who has taken which seat.</summary>
    public event Action<int, int>? OnTeamSit;

    public event Action<int, int>? OnTeamSwitch;

    public void FireTeamCreate() => OnTeamCreate?.Invoke();
    public void FireTeamJoin(TeamPlayerInfo info, int faction, int index) => OnTeamJoin?.Invoke(info, faction, index);
    public void FireTeamLeave(int playerId) => OnTeamLeave?.Invoke(playerId);
    public void FireTeamSit(int playerId, int index) => OnTeamSit?.Invoke(playerId, index);
    public void FireTeamSwitch(int playerId, int targetPlayerId) => OnTeamSwitch?.Invoke(playerId, targetPlayerId);
    public void FireTeamAskSit(int playerId) => OnAskTeamSit?.Invoke(playerId);
    public void FireTeamKicked() => OnKicked?.Invoke();
    public void FireTeamTransfer() => OnTransfer?.Invoke();

    public void PopupTeamPanel()
    {
        var index = myClassIdList.IndexOf(MeManager.MainTeam!.GameClassId);
        WindowManager.Instance.Popup(index < 0 ? WindowName.TEAM_PANEL : myTeamPanelNameList[index]);
        // waits for TeamPanel: Init with the player's team
    }

    /// <summary>Joins the team whose code was scanned.</summary>
    // waits for QRCodeManager: from start to end it passes on what is scanned with the prefix of teams
    public void HandleQRCode(string content)
    {
        if (int.TryParse(content, out var teamId)) OperPlayerTeamJoin.DoOperation(teamId, (_, _) => PopupTeamPanel(), null);
    }

    protected override void WhenCreated() => Instance = this;
}
