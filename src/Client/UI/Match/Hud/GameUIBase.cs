using Engine;

namespace Client;

/// <summary>
/// A piece of what the player sees over a match. <see cref="Init"/> comes once, when the scene shows the match, or at once if it does
/// already.
/// </summary>
/// <remarks>
/// What whoever builds one must know:
/// <list type="number">
/// <item>Each corner of the screen has a template of its own below Match; Hud.xml puts them together. Every corner is as large as the
/// screen, so that its things name their own edge. A mode with other scores starts from Hud and puts its own file in the place of
/// Scores.</item>
/// <item><see cref="MeUpdate"/> may come before <see cref="Init"/> or after it. Who only watches has no character, and it never
/// comes.</item>
/// <item>Follow events by this.Listen: nothing unsubscribes. After another character: this.StopListening(previous).</item>
/// <item>Pieces that others speak to when they start begin earlier: see <see cref="HudOrder"/>.</item>
/// </list>
/// </remarks>
public abstract class GameUIBase : Component
{
    protected override void WhenStarted()
    {
        // Without a match, its look can still be seen.
        if (MyGame.Instance is not { } game) return;
        if (game.myInited) Init();
        else this.Listen(game, nameof(game.OnInit), Init);
        if (MeManager.MainCharacter is { } me) MeUpdate(null, me);
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), MeUpdate);
    }

    public virtual void Init() { }

    /// <summary>The player has another character. Comes at the start, too, if he has one then.</summary>
    public virtual void MeUpdate(MyCharacter? previous, MyCharacter? now) { }
}
