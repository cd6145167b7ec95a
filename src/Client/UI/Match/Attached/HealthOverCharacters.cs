using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Bars say when health runs out: below a third they have another colour, below a sixth they pulse.</summary>
static class LowHealth
{
    const float Low = 1 / 3f, Critical = 1 / 6f;

    /// <summary>Between 0 and 1, twice a second; 0 while there is enough left.</summary>
    public static float Pulse(float health) => health is > 0 and < Critical ? 0.5f + MathF.Sin((float)Time.Seconds * 2 * MathF.Tau) / 2 : 0;

    public static Colour ColourOf(float health, Colour usual, Colour low) =>
        health < Low ? Colour.Lerp(low, Colour.White, Pulse(health)) : usual;
}

/// <summary>The health over a character: for some seconds after it has changed, and not while he is knocked out.</summary>
public abstract class CharacterHpUI : AttachToCharacterUI
{
    double hideAt;

    /// <summary>Seconds that it stays after a change; 0 for always.</summary>
    public float myHideDelay = 3;

    /// <summary>For the own character, his friends, and enemies; and the same while little is left.</summary>
    public Colour[] myHPColor = [Colour.White, Colour.White, Colour.White], myLowHPColor = [Colour.White, Colour.White, Colour.White];

    /// <summary>How far he has grown, counted from 1.</summary>
    public Text? myLevelText;

    /// <summary>Gives an enemy's level another shape, for colours alone don't tell everybody.</summary>
    public SceneObject? myFoeMark;

    protected abstract SceneObject Bar { get; }

    protected abstract void Show(float health, Colour colour);

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        var entity = character.myCharacterEntity!;
        this.Listen(entity, nameof(entity.OnHpUpdated), UpdateSlider);
        this.Listen(entity, nameof(entity.OnLevelUpdated), ShowLevel);
        this.Listen(character, nameof(character.OnDie), UpdateSlider);
        this.Listen(character, nameof(character.OnRelive), UpdateSlider);
        this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), Refresh);
        ShowLevel();
        UpdateSlider();
    }

    protected void UpdateSlider()
    {
        Bar.Active = !myCharacter!.myActionAgent.IsCurrentDie;
        if (!Bar.Active) return;
        hideAt = Time.Seconds + myHideDelay;
        Refresh();
        myAttach.UpdateUI();
    }

    float Health => Formula.Int2Float(myCharacter!.myCharacterEntity!.Hp);

    void Refresh()
    {
        var side = (int)Relations.Of(myCharacter!.GetFaction(), myCharacter == MeManager.MainCharacter);
        myFoeMark?.Active = side == (int)Relation.Enemy;
        Show(Health, LowHealth.ColourOf(Health, myHPColor[side], myLowHPColor[side]));
    }

    void ShowLevel()
    {
        if (myLevelText == null || myCharacter!.myCharacterEntity is not { } entity) return;
        // Monsters don't grow.
        myLevelText.Obj.Parent!.Active = entity.IsParticipant;
        myLevelText.Content = $"{entity.Level}";
    }

    /// <summary>The time counts on while the element is hidden for another reason.</summary>
    protected override void EachFrame()
    {
        if (myHideDelay > 0 && Bar.Active && Time.Seconds >= hideAt) Bar.Active = false;
        if (Bar.Active && LowHealth.Pulse(Health) > 0) Refresh();
    }
}

/// <summary>Bars lie over each other in the order in which they came; the own one above nearly all.</summary>
public sealed class AttachHpSpriteUI : CharacterHpUI
{
    const int LocalPlayerOrder = 50;
    const float BossScale = 1.7f;

    public SceneObject mySliderObj;
    public SpriteSlider mySlider;
    public Image myHpRenderer;

    /// <summary>Below 0 until it has one.</summary>
    public int mySortOrder { get; private set; } = -1;

    protected override SceneObject Bar => mySliderObj;

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        mySliderObj.LocalScale = new(character.myIsBoss ? BossScale : 1);
        if (mySortOrder >= 0) return;
        mySortOrder = MeManager.Instance.IsMeCharacter(character) ? LocalPlayerOrder : GameUIRoot.Instance!.GetHpSortOrder();
        Obj.SiblingIndex = Obj.Parent!.Children.Count(LiesBelow);
    }

    bool LiesBelow(SceneObject other) => other.Get<AttachHpSpriteUI>() is { mySortOrder: >= 0 } bar && bar.mySortOrder < mySortOrder;

    protected override void Show(float health, Colour colour) => (mySlider.value, myHpRenderer.Colour) = (health, colour);
}

/// <summary>The player's own health at the edge of the screen.</summary>
public sealed class HpSlider : GameUIBase
{
    public Slider mySlider;
    public Image? myFill;
    public SceneObject? myHeart;
    public Colour myColour, myLowColour;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        this.StopListening(previous?.myCharacterEntity);
        var entity = now?.myCharacterEntity;
        if (entity != null) this.Listen(entity, nameof(entity.OnHpUpdated), UpdateSlider);
        UpdateSlider();
    }

    void UpdateSlider() => mySlider.Value = Formula.Int2Float(MeManager.MainCharacterEntity?.Hp ?? 0);

    protected override void EachFrame()
    {
        myFill?.Colour = LowHealth.ColourOf(mySlider.Value, myColour, myLowColour);
        myHeart?.LocalScale = new(1 + 0.25f * LowHealth.Pulse(mySlider.Value));
    }
}
