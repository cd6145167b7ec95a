using Common;
using Engine;

namespace Client;

/// <summary>
/// The remaining time of a match, if it has a time limit. If the match continues after that because of a draw, the clock stays at 0 and
/// shows what decides the match. A clock that counts up needs no time limit.
/// </summary>
public sealed class MatchClock : GameUIBase
{
    /// <summary>The server may report the end of the match up to this many seconds after the time limit.</summary>
    public const float EndGraceSeconds = 1;

    public CountdownUI myCountdownUI;

    /// <summary>Shows what decides the match.</summary>
    public MultiLanguageText myTarget;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(game.StartTime);
        if (myCountdownUI.myAdd) myCountdownUI.StartCountdown((int)elapsed);
        else if (game.Info.TimeLimit <= 0) Obj.Active = false;
        else
        {
            var left = MathF.Max(0, game.Info.TimeLimit - elapsed);
            myCountdownUI.StartCountdown((int)left);
            this.After(left + EndGraceSeconds, () => { if (!game.End) myTarget.Show("next_wins"); });
        }
        this.Listen(game, nameof(game.OnGameComplete), () => { myCountdownUI.Enabled = false; });
    }
}
