using Engine;

namespace Client;

/// <summary>
/// A piece of what the player sees over a match. <see cref="Init"/> comes once, when the scene shows the match, or at once if it does already.
/// </summary>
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

/// <summary>A piece that does nothing.</summary>
public sealed class GameUIController : GameUIBase;
