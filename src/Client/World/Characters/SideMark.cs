using Engine;

namespace Client;

/// <summary>Marks the toy that the player steers, and tells of the others whose side they are on: in a crowd names alone don't.</summary>
public sealed class SideMark : Component
{
    public MyCharacter myCharacter;
    public SceneObject myMark;

    /// <summary>For toys of other players.</summary>
    public SceneObject? myFriendMark, myFoeMark;

    protected override void WhenStarted()
    {
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), Refresh);
        Refresh(null, MeManager.MainCharacter);
    }

    void Refresh(MyCharacter? before, MyCharacter? now)
    {
        myMark.Active = now == myCharacter;
        // Monsters are nobody's friends, as everybody sees.
        var isOther = now != myCharacter && myCharacter.myCharacterEntity?.TakesPart == true;
        var isFriend = myCharacter.myCharacterEntity?.Faction == MeManager.Faction;
        myFriendMark?.Active = isOther && isFriend;
        myFoeMark?.Active = isOther && !isFriend;
    }
}
