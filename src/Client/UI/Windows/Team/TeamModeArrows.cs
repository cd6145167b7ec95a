using Common;
using Engine;

namespace Client;

/// <summary>Lets the leader take his team to another mode without leaving the room.</summary>
public sealed class TeamModeArrows : Component
{
    public Button myPrevBtn, myNextBtn;

    Team myTeam;

    /// <summary>The mode of the team, or the last one that it couldn't go to, so that the next press leads past it.</summary>
    int myIndex;

    static IReadOnlyList<GameInfo> Modes => MatchLauncher.Modes;

    public void Init(Team team)
    {
        myTeam = team;
        myIndex = MatchLauncher.IndexOf(GameManager.Instance.GetGameInfo(team.GameClassId));
    }

    protected override void WhenCreated()
    {
        myPrevBtn.Clicked += () => ChangeMode(-1);
        myNextBtn.Clicked += () => ChangeMode(1);
    }

    /// <summary>Goes to the next mode that the player himself has opened; the present one ends the search.</summary>
    void ChangeMode(int step)
    {
        do myIndex = (myIndex + step + Modes.Count) % Modes.Count;
        while (!IsCurrent(Modes[myIndex]) && !IsOpen(Modes[myIndex]));
        var mode = Modes[myIndex];
        if (IsCurrent(mode)) return;
        OperPlayerTeamTransfer.DoOperation(mode.ClassId, myTeam.IsPrivate, -1, (_, _) => MeManager.Instance.SelectedGameInfo = mode,
            (_, errCode) => BroadcastManager.Instance.SystemMsg(Explain(mode, errCode)));
    }

    bool IsCurrent(GameInfo mode) => mode.ClassId == myTeam.GameClassId;

    static bool IsOpen(GameInfo mode) => !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);

    /// <summary>Says who keeps the team from playing a mode.</summary>
    string Explain(GameInfo mode, int errCode)
    {
        var texts = LanguageManager.Instance;
        var name = texts.GetText(mode.Name);
        if (errCode == ErrCode.TEAM_FULL) return texts.FormatText("team_mode_seats", name, mode.MaxPlayerCount, myTeam.HumanMembers.Count());

        var level = FunctionLimitManager.Instance.GetGameLimit(mode.ClassId);
        var tooNew = myTeam.HumanMembers.Where(member => member.Level < level).Select(static member => DisplayName.Of(member.Name)).ToArray();
        if (errCode != ErrCode.PLAYER_FUNCTION_LIMIT || tooNew.Length == 0) return ErrUtils.ErrStr(errCode);
        return texts.FormatText("team_mode_level", string.Join(", ", tooNew), name, level);
    }
}
