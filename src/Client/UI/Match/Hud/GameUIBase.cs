using Engine;

namespace Client;

/// <summary>
/// Base class for the parts of the interface that is shown during a match. <see cref="Init"/> is called once: when the scene has loaded the
/// match, or immediately if it already has.
/// </summary>
/// <remarks>
/// Rules for implementers:
/// <list type="number">
/// <item>
/// Each corner of the screen has its own template in the folder Match, and Hud.xml combines them. Every corner is as large as the screen,
/// so its elements specify the edge to which they are attached. A mode with a different score display derives from Hud and replaces Scores
/// with its own template.
/// </item>
/// <item>
/// <see cref="MeUpdate"/> may be called before or after <see cref="Init"/>. It is never called for observers, because they have no
/// character.
/// </item>
/// <item>
/// Subscribe to events with this.Listen, which unsubscribes automatically. When the player gets another character, call
/// this.StopListening(previous).
/// </item>
/// <item>Components that others access when they start must start earlier: see <see cref="HudOrder"/>.</item>
/// </list>
/// </remarks>
public abstract class GameUIBase : Component
{
    protected override void WhenStarted()
    {
        // There is no match while the interface is only previewed.
        if (MyGame.Instance is not { } game) return;
        if (game.myInited) Init();
        else this.Listen(game, nameof(game.OnInit), Init);
        if (MeManager.MainCharacter is { } me) MeUpdate(null, me);
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), MeUpdate);
    }

    public virtual void Init() { }

    /// <summary>Called when the player gets another character, and at the start if there already is one.</summary>
    public virtual void MeUpdate(MyCharacter? previous, MyCharacter? current) { }
}
