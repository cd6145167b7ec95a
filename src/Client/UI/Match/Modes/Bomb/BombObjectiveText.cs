/*
 * Chooses one of four objective texts from two facts: whether a bomb is ticking and whether the
 * local team has the guard role. The game's events supply the first fact, and ShowObjective reads
 * the second anew on each call, so a swap of roles changes the text. EachFrame only switches the
 * text's visibility.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Tells the player's team what to do about the bomb.</summary>
public sealed class BombObjectiveText : GameUIBase
{
    public MultiLanguageText myWords;

    static GameTeamC4 Game => (GameTeamC4)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.StartMatchEvent), () => ShowObjective(isTicking: false));
        this.Listen(Game, nameof(Game.OnPlaceC4), () => ShowObjective(isTicking: true));
        this.Listen(Game, nameof(Game.OnDisposeC4), () => ShowObjective(isTicking: false));
        this.Listen(Game, nameof(Game.OnExchangeRole), () => ShowObjective(isTicking: false));
        // Covers a player who joins after OnPlaceC4 was raised.
        ShowObjective(isTicking: AccessoryC4.TickingBomb != null);
    }

    /// <summary>Hides the text between two rounds, when there is nothing to do.</summary>
    protected override void EachFrame() => myWords.Obj.Get<Text>()!.Enabled = MeManager.MainGame is GameTeamC4 { IsStarted: true };

    void ShowObjective(bool isTicking)
    {
        // For example, with a ticking bomb the guards get bomb_stop and the other team gets
        // bomb_defend.
        var isGuard = Game.GetRoleType(MeManager.Faction) == RoleType.CT;
        myWords.Show((isTicking, isGuard) switch
        {
            (true, true) => "bomb_stop",
            (true, false) => "bomb_defend",
            (false, true) => "bath_guard",
            (false, false) => "bath_bomb",
        });
    }
}
