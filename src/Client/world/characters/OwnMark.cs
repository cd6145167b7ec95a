using Engine;

namespace Client;

/// <summary>Marks the toy that the player steers, and no other.</summary>
public sealed class OwnMark : Component
{
    public MyCharacter myCharacter;
    public SceneObject myMark;

    protected override void WhenStarted()
    {
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), Refresh);
        Refresh(null, MeManager.MainCharacter);
    }

    void Refresh(MyCharacter? before, MyCharacter? now) => myMark.Active = now == myCharacter;
}
