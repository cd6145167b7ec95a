using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Marks the player's own toy, and shows which side other toys are on, because names alone aren't enough in a crowd. The marks lie on the
/// floor, so toys that are being carried or thrown have none. The player's own toy also has a bright outline, which shows through everything
/// that covers it.
/// </summary>
public sealed class FactionMarker : Component
{
    public MyCharacter myCharacter;
    public SceneObject myMark;

    /// <summary>Marks for the toys of other players.</summary>
    public SceneObject? myFriendMark, myFoeMark;

    /// <summary>Colour of the outline by which players find their own toy in a crowd.</summary>
    public Colour myOutline;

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
        foreach (var renderer in myCharacter.myRenderers)
            if (renderer is SkinnedMeshRenderer body) body.OutlineColour = isOwn ? myOutline : Colour.Clear;
        // Monsters need no mark, because they are obviously enemies.
        var isOther = !isOwn && !isInTheAir && myCharacter.myCharacterEntity?.IsParticipant == true;
        var isFriend = myCharacter.myCharacterEntity?.Faction == MeManager.Faction;
        myFriendMark?.Active = isOther && isFriend;
        myFoeMark?.Active = isOther && !isFriend;
    }
}
