using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The point of a player's toy. Its colour shows whether it is the local player's, a team mate's or an enemy's. Enemies also have a
/// different shape. They appear only near the player's team, unless they are bosses or the whole team is knocked out, and never while they
/// are hidden. Observers see all toys.
/// </summary>
public sealed class MiniMapNormalPoint : MiniMapCharacterPoint
{
    /// <summary>Indexed by <see cref="Relation"/>.</summary>
    public Colour[] myColorArray = [], myOutlineArray = [];

    /// <summary>Icons of a boss and of a knocked-out toy, in this order.</summary>
    public Sprite[] mySelfSprite = [], myFriendSprite = [], myEnermySprite = [];

    public Image myStateImage, myNormalBG, myNormalOutline;

    /// <summary>How strongly <see cref="myObj"/> grows with the toy.</summary>
    public float myGrowFactor = 1;
    public SceneObject? myObj;

    /// <summary>
    /// <see cref="myObserveUI"/> is shown while the camera follows the toy, <see cref="mySelfUI"/> if the toy is the local player's.
    /// </summary>
    public SceneObject? myObserveUI, mySelfUI;

    public Colour myHideColor = new(1, 1, 1, 0);

    /// <summary>Turns the square points of enemies into diamonds. The points of friends are round.</summary>
    static readonly Quaternion diamondRotation = Space.Rotation(0, 0, 45);

    public CharacterEntity Entity => Character!;

    public void Init(CharacterEntity entity)
    {
        Character = entity;
        // Draw the local player's point above everything else. The mark of the richest toy or of a boss nearby is large enough to hide it.
        if (entity == MeManager.MainCharacterEntity) myPrioroity = int.MaxValue;
        this.Listen(entity, nameof(entity.OnLevelUpdated), Refresh);
        if (entity.MyCharacter is { } toy)
        {
            this.Listen(toy, nameof(toy.OnDie), Refresh);
            this.Listen(toy, nameof(toy.OnRelive), Refresh);
        }
        if (FollowCameraController.Instance is { } camera) this.Listen(camera, nameof(camera.OnObserve), Refresh);
        Refresh();
    }

    public override void Refresh()
    {
        if (Entity.MyCharacter is not { } toy) return;
        var relation = Relations.Of(Entity);
        var isDown = toy.myActionAgent.IsCurrentDie;
        var isBoss = !isDown && MyGame.Instance!.IsBoss(Entity);
        var colour = myColorArray[(int)relation];
        myNormalBG.Colour = isDown || isBoss ? myHideColor : colour;
        myNormalOutline.Colour = isDown || isBoss ? myHideColor : myOutlineArray[(int)relation];
        // Enemies have square points, which need no sprite.
        if (relation == Relation.Enemy) myNormalBG.Sprite = myNormalOutline.Sprite = null;
        if (isBoss) ShowStateIcon(GetStateIcons(relation)[0], Colour.White);
        else if (isDown) ShowStateIcon(GetStateIcons(relation)[1], colour);
        else myStateImage.Colour = myHideColor;
        myObj?.LocalScale = new(1 + (toy.GetScale() - 1) * myGrowFactor);
        myObserveUI?.Active = FollowCameraController.Instance?.myObserve is { } watched && watched == toy.Obj;
        mySelfUI?.Active = relation == Relation.Self && !isDown;
    }

    Sprite[] GetStateIcons(Relation relation) =>
        relation switch { Relation.Self => mySelfSprite, Relation.Friend => myFriendSprite, _ => myEnermySprite };

    void ShowStateIcon(Sprite icon, Colour colour) => (myStateImage.Sprite, myStateImage.Colour) = (icon, colour);

    /// <summary>Keeps the icon upright while the point rotates with the toy.</summary>
    protected override void LateFrame()
    {
        myObj?.Rotation = diamondRotation;
        myStateImage.Obj.Rotation = Quaternion.Identity;
    }

    public override bool CanShow() => base.CanShow() && MyGame.Instance!.MiniMapCanShow(Entity);
    public override Quaternion GetRealWorldRot() => Target.OrNull()?.Rotation ?? Quaternion.Identity;
}
