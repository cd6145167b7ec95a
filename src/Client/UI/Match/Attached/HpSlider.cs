using Base;
using Common;
using Engine;

namespace Client;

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
