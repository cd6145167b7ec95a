using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A point for a toy.</summary>
public abstract class MiniMapCharacterPoint : MiniMapObjectPoint
{
    public CharacterEntity? Character { get; protected set; }

    protected override SceneObject? Target => Character?.MyCharacter?.Obj;
}

/// <summary>A player's toy in the colour of its side, and enemies in another shape, too. They show only while somebody sees them.</summary>
public sealed class MiniMapNormalPoint : MiniMapCharacterPoint
{
    /// <summary>For the own toy, friends and enemies.</summary>
    public Colour[] myColorArray = [], myOutlineArray = [];

    /// <summary>How somebody large looks, and somebody knocked out.</summary>
    public Sprite[] mySelfSprite = [], myFriendSprite = [], myEnermySprite = [];

    public Image myStateImage, myNormalBG, myNormalOutline;

    /// <summary>
    /// How much of the toy's size shows on the map, and how much larger the spot is that bears the mark of somebody large.
    /// </summary>
    public float myGrowFactor = 1, myBossScale = 1;
    public SceneObject? myObj;

    /// <summary>Shows that the camera follows this toy, and that it is the own one.</summary>
    public SceneObject? myObserveUI, mySelfUI;

    public Colour myHideColor = new(1, 1, 1, 0);

    /// <summary>Friends are round, enemies stand on a corner.</summary>
    static readonly Quaternion diamondRotation = Space.Rotation(0, 0, 45);

    public CharacterEntity Entity => Character!;

    public void Init(CharacterEntity entity)
    {
        Character = entity;
        // Nobody covers the own one.
        if (entity == MeManager.MainCharacterEntity) myPrioroity++;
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
        var side = Relations.Of(Entity);
        var isDown = toy.myActionAgent.IsCurrentDie;
        var isBoss = !isDown && MyGame.Instance!.IsBoss(Entity);
        var (colour, outline) = (myColorArray[(int)side], myOutlineArray[(int)side]);
        myNormalBG.Colour = isDown ? myHideColor : colour;
        myNormalOutline.Colour = isDown ? myHideColor : outline;
        // Everybody has the same crown: the spot below it tells whose side he is on.
        if (side == Relation.Enemy) myNormalBG.Sprite = myNormalOutline.Sprite = null;
        if (isBoss) Mark(MarksOf(side)[0], Colour.White);
        else if (isDown) Mark(MarksOf(side)[1], colour);
        else myStateImage.Colour = myHideColor;
        myObj?.LocalScale = new((1 + (toy.GetScale() - 1) * myGrowFactor) * (isBoss ? myBossScale : 1));
        myObserveUI?.Active = FollowCameraController.Instance?.myObserve is { } watched && watched == toy.Obj;
        mySelfUI?.Active = side == Relation.Self && !isDown;
    }

    Sprite[] MarksOf(Relation side) => side switch { Relation.Self => mySelfSprite, Relation.Friend => myFriendSprite, _ => myEnermySprite };

    void Mark(Sprite mark, Colour colour) => (myStateImage.Sprite, myStateImage.Colour) = (mark, colour);

    /// <summary>The point turns with the toy, but no crown stands on its head.</summary>
    protected override void LateFrame()
    {
        myStateImage.Obj.Rotation = Quaternion.Identity;
        myObj?.Rotation = diamondRotation;
    }

    public override bool CanShow() => base.CanShow() && MyGame.Instance!.MiniMapCanShow(Entity);
    public override Quaternion GetRealWorldRot() => Target.OrNull()?.Rotation ?? Quaternion.Identity;
}

/// <summary>A monster, which blinks for a while after each blow.</summary>
public sealed class MiniMapMonsterPoint : MiniMapCharacterPoint
{
    public UGUITweener myTweener;
    public float myBlinkTime = 2;

    public void Init(CharacterEntity character)
    {
        Character = character;
        if (character.MyCharacter is { } toy) this.Listen(toy, nameof(toy.OnDamage), Character_MyCharacter_OnDamage);
    }

    void Character_MyCharacter_OnDamage(IBattleObject hit, IBattleObject? source, int hp)
    {
        this.StopRoutines();
        myTweener.Enabled = true;
        this.After(myBlinkTime, () => myTweener.Enabled = false);
    }

    protected override void WhenDisabled() => myTweener.Enabled = false;
}

/// <summary>Whoever is richest at the time.</summary>
public sealed class MiniMapMoneyPoint : MiniMapCharacterPoint
{
    public void Init(CharacterEntity? richest) => Character = richest;
}
