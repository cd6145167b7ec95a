using Common;
using Engine;

namespace Client;

/// <summary>Arrows with which the leader can change the team's mode without leaving the room.</summary>
public sealed class TeamModeArrows : Component
{
    public Button myPrevBtn, myNextBtn;

    /// <summary>Shown on the next arrow if it leads to a mode that the last match has unlocked.</summary>
    public SceneObject myNewMark;

    Team myTeam;

    /// <summary>Index of the team's mode, or of the last mode that the server has rejected, so that the next click skips it.</summary>
    int myIndex;

    static IReadOnlyList<GameInfo> Modes => MatchLauncher.Modes;

    /// <param name="isLeader">Whether the local player leads the team. The arrows are hidden from everybody else.</param>
    public void Init(Team team, bool isLeader)
    {
        myTeam = team;
        var teamMode = GameManager.Instance.GetGameInfo(team.GameClassId);
        myIndex = MatchLauncher.IndexOf(teamMode);
        // The public/private switch sends the mode that is selected in the lobby. A player who has just become the leader may have selected
        // another one, so select the mode of the room.
        if (isLeader) MeManager.Instance.SelectedGameInfo = teamMode;
        // With a single mode, the arrows would do nothing.
        Obj.Active = isLeader && Modes.Any(mode => !IsCurrent(mode) && IsUnlocked(mode));
        myNewMark.Active = Modes.Skip(myIndex + 1).Any(IsNewest);
    }

    protected override void WhenCreated()
    {
        myPrevBtn.Clicked += () => ChangeMode(-1);
        myNextBtn.Clicked += () => ChangeMode(1);
    }

    /// <summary>Changes to the next mode that the local player has unlocked, if there is another one.</summary>
    void ChangeMode(int step)
    {
        do myIndex = (myIndex + step + Modes.Count) % Modes.Count;
        while (!IsCurrent(Modes[myIndex]) && !IsUnlocked(Modes[myIndex]));
        var mode = Modes[myIndex];
        if (IsCurrent(mode)) return;
        OperPlayerTeamTransfer.DoOperation(mode.ClassId, myTeam.IsPrivate, -1, (_, _) => MeManager.Instance.SelectedGameInfo = mode,
            (_, errCode) => BroadcastManager.Instance.SystemMsg(GetErrorMessage(mode, errCode)));
    }

    bool IsCurrent(GameInfo mode) => mode.ClassId == myTeam.GameClassId;

    static bool IsUnlocked(GameInfo mode) => !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);

    /// <summary>Whether the player's current level has unlocked a mode.</summary>
    static bool IsNewest(GameInfo mode) => FunctionLimitManager.Instance.GetGameLimit(mode.ClassId) == MeManager.MainPlayer!.Level;

    string GetErrorMessage(GameInfo mode, int errCode)
    {
        if (errCode != ErrCode.TEAM_FULL) return ErrUtils.ErrStr(errCode);
        var texts = LanguageManager.Instance;
        return texts.FormatText("team_mode_seats", texts.GetText(mode.Name), mode.MaxPlayerCount, myTeam.HumanMembers.Count());
    }
}
