using Common;
using Engine;

namespace Client;

/// <summary>
/// Marks the toy that the player steers, and tells of the others whose side they are on: in a crowd names alone don't. It lies on the floor,
/// so nobody has it who is carried or thrown.
/// </summary>
public sealed class FactionMarker : Component
{
    public MyCharacter myCharacter;
    public SceneObject myMark;

    /// <summary>For toys of other players.</summary>
    public SceneObject? myFriendMark, myFoeMark;

    protected override void WhenStarted()
    {
        var agent = myCharacter.myActionAgent;
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), Refresh);
        this.Listen(agent, nameof(agent.OnActionStart), Refresh);
        this.Listen(agent, nameof(agent.OnActionEnd), Refresh);
        Refresh();
    }

    void Refresh()
    {
        var agent = myCharacter.myActionAgent;
        var isInTheAir = agent.IsCurrentActionType(MyActionType.Catched) || agent.IsCurrentActionType(MyActionType.KnockFly);
        var isOwn = myCharacter == MeManager.MainCharacter;
        myMark.Active = isOwn && !isInTheAir;
        // Monsters are nobody's friends, as everybody sees.
        var isOther = !isOwn && !isInTheAir && myCharacter.myCharacterEntity?.IsParticipant == true;
        var isFriend = myCharacter.myCharacterEntity?.Faction == MeManager.Faction;
        myFriendMark?.Active = isOther && isFriend;
        myFoeMark?.Active = isOther && !isFriend;
    }
}
