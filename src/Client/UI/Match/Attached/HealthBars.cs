using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Colours of health bars. They change below one third of the health, and pulse below one sixth.</summary>
static class LowHealth
{
    const float Low = 1 / 3f, Critical = 1 / 6f;

    /// <summary>Returns a value that oscillates between 0 and 1 twice per second while health is critical; otherwise 0.</summary>
    public static float Pulse(float health) => health is > 0 and < Critical ? 0.5f + MathF.Sin((float)Time.Seconds * 2 * MathF.Tau) / 2 : 0;

    public static Colour GetColour(float health, Colour usual, Colour low) =>
        health < Low ? Colour.Lerp(low, Colour.White, Pulse(health)) : usual;
}

/// <summary>The usual health bar over a character. Newer bars are drawn above older ones, the local player's above nearly all.</summary>
public sealed class AttachHpSpriteUI : CharacterHpUI
{
    const int LocalPlayerOrder = 50;
    const float BossScale = 1.7f;

    public SceneObject mySliderObj;
    public SpriteSlider mySlider;
    public Image myHpRenderer;

    /// <summary>Drawing order among the health bars; negative until it is assigned.</summary>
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

/// <summary>The local player's health at the edge of the screen.</summary>
public sealed class HpSlider : GameUIBase
{
    public Slider mySlider;
    public Image? myFill;
    public SceneObject? myHeart;
    public Colour myColour, myLowColour;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myCharacterEntity);
        var entity = current?.myCharacterEntity;
        if (entity != null) this.Listen(entity, nameof(entity.OnHpUpdated), UpdateSlider);
        UpdateSlider();
    }

    void UpdateSlider() => mySlider.Value = Formula.Int2Float(MeManager.MainCharacterEntity?.Hp ?? 0);

    protected override void EachFrame()
    {
        myFill?.Colour = LowHealth.GetColour(mySlider.Value, myColour, myLowColour);
        myHeart?.LocalScale = new(1 + 0.25f * LowHealth.Pulse(mySlider.Value));
    }
}
