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

/// <summary>
/// The health bar over a character. It is shown for some seconds after a change, and hidden while the character is knocked out.
/// </summary>
public abstract class CharacterHpUI : AttachToCharacterUI
{
    double hideTime;

    /// <summary>Seconds for which the bar stays visible after a change; 0 for always.</summary>
    public float myHideDelay = 3;

    /// <summary>Indexed by <see cref="Relation"/>.</summary>
    public Colour[] myHPColor = [Colour.White, Colour.White, Colour.White], myLowHPColor = [Colour.White, Colour.White, Colour.White];

    public Text? myLevelText;

    /// <summary>Shown behind the level of enemies, so that players who can't distinguish the colours recognise them by its shape.</summary>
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
        hideTime = Time.Seconds + myHideDelay;
        Refresh();
        myAttach.UpdateUI();
    }

    float Health => Formula.Int2Float(myCharacter!.myCharacterEntity!.Hp);

    void Refresh()
    {
        var side = (int)Relations.Of(myCharacter!.GetFaction(), myCharacter == MeManager.MainCharacter);
        myFoeMark?.Active = side == (int)Relation.Enemy;
        Show(Health, LowHealth.GetColour(Health, myHPColor[side], myLowHPColor[side]));
    }

    void ShowLevel()
    {
        if (myLevelText == null || myCharacter!.myCharacterEntity is not { } entity) return;
        // Hide the level of monsters, because it never changes.
        myLevelText.Obj.Parent!.Active = entity.IsParticipant;
        myLevelText.Content = $"{entity.Level}";
    }

    /// <summary>Compares times instead of using a timer, which would stop while the element is hidden for another reason.</summary>
    protected override void EachFrame()
    {
        if (myHideDelay > 0 && Bar.Active && Time.Seconds >= hideTime) Bar.Active = false;
        if (Bar.Active && LowHealth.Pulse(Health) > 0) Refresh();
    }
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
