using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The health bar over a character. It is shown for a few seconds after a change, and hidden while the character is knocked out.
/// </summary>
public abstract class CharacterHpUI : AttachToCharacterUI
{
    double hideTime;

    /// <summary>How long the bar stays visible after a change, in seconds; 0 for always.</summary>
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
