using Base;
using Engine;

namespace Client;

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
