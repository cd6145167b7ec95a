/*
 * Binds one row of a player list to one character: Init stores the character, fills in name and
 * portrait, and subscribes to its knock-out, return and health events. ShowOut and ShowHealth
 * serve both those events and the first display, so a row made in mid-round starts with the
 * current state.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The portrait, name and health of a player. The portrait is grey while the player is knocked out.</summary>
public class ArenaPlayerItemUI : Component
{
    public Text myNameText;
    public Slider? myHPSlider;
    public Image myHeadImage;
    public FadingPlate myPlate;

    public MyCharacter? Character { get; private set; }

    public virtual void Init(MyCharacter character)
    {
        // Must be set before ShowOut runs below, because an override of ShowOut may read
        // Character.
        Character = character;
        var entity = character.myCharacterEntity!;
        myNameText.Content = DisplayName.Of(entity);
        this.WhenLanguageChanges(() => myNameText.Content = DisplayName.Of(entity));
        myPlate.IsLocalPlayer = character == MeManager.MainCharacter;
        if (myPlate.IsLocalPlayer) myNameText.Colour = GameUIRoot.Instance!.mySelfColor;
        this.Listen(character, nameof(character.OnDie), () => ShowOut(true));
        this.Listen(character, nameof(character.OnRelive), () => ShowOut(false));
        this.Listen(entity, nameof(entity.OnHpUpdated), () => ShowHealth(entity.Hp));
        myHeadImage.Sprite = ResourceManager.LoadSprite(entity.Info.Icon);
        ShowOut(character.myActionAgent.IsCurrentDie);
        ShowHealth(character.GetHp());
    }

    protected virtual void ShowOut(bool isOut)
    {
        myHeadImage.Material = isOut ? GlobalUIManager.Instance?.myGrayMat : null;
        myPlate.KeepReadable();
    }

    void ShowHealth(int hp)
    {
        // Health arrives as an integer and goes through Formula.Int2Float first. A row without a
        // slider skips this.
        myHPSlider?.Value = Formula.Int2Float(hp);
    }
}
