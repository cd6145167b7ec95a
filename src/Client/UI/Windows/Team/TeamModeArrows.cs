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

    static IReadOnlyList<GameInfo> Modes => GameEntry.Modes;

    public void Init(Team team)
    {
        myTeam = team;
        myIndex = Modes.Index().FirstOrDefault(mode => mode.Item.ClassId == team.GameClassId).Index;
    }

    protected override void WhenCreated()
    {
        myPrevBtn.Clicked += () => Go(-1);
        myNextBtn.Clicked += () => Go(1);
    }

    /// <summary>Goes to the next mode that the player himself has opened.</summary>
    void Go(int step)
    {
        do myIndex = (myIndex + step + Modes.Count) % Modes.Count;
        while (Modes[myIndex].ClassId != myTeam.GameClassId && FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, Modes[myIndex].ClassId));
        var mode = Modes[myIndex];
        if (mode.ClassId == myTeam.GameClassId) return;
        OperPlayerTeamTransfer.DoOperation(mode.ClassId, myTeam.IsPrivate, -1, (_, _) => MeManager.Instance.SelectedGameInfo = mode,
            (_, errCode) => BroadcastManager.Instance.SystemMsg(Explain(mode, errCode)));
    }

    /// <summary>Says who keeps the team from playing a mode.</summary>
    string Explain(GameInfo mode, int errCode)
    {
        var (texts, name, level) = (LanguageManager.Instance, LanguageManager.Instance.GetText(mode.Name), FunctionLimitManager.Instance.GetGameLimit(mode.ClassId));
        List<TeamPlayerInfo> people = [.. myTeam.People];
        var tooNew = people.FindAll(member => member.Level < level);
        return errCode switch
        {
            ErrCode.TEAM_FULL => string.Format(texts.GetText("team_mode_seats"), name, mode.MaxPlayerCount, people.Count),
            ErrCode.PLAYER_FUNCTION_LIMIT when tooNew.Count > 0 =>
                string.Format(texts.GetText("team_mode_level"), string.Join(", ", tooNew.Select(member => ShownName.Of(member.Name))), name, level),
            _ => ErrUtils.ErrStr(errCode),
        };
    }
}
