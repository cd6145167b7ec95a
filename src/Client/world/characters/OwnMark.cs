using Engine;

namespace Client;

/// <summary>Marks the toy that the player steers, and no other.</summary>
public sealed class OwnMark : Component
{
    public MyCharacter myCharacter;
    public SceneObject myMark;

    protected override void WhenStarted()
    {
        MeManager.Instance!.OnCharacterUpdated += Refresh;
        Refresh(null, MeManager.MainCharacter);
    }

    protected override void WhenDestroyed()
    {
        if (MeManager.Instance is { } me) me.OnCharacterUpdated -= Refresh;
    }

    void Refresh(MyCharacter? before, MyCharacter? now) => myMark.Active = now == myCharacter;
}
