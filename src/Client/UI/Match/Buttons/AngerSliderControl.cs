using Common;
using Engine;

namespace Client;

/// <summary>
/// The trick of the local player's character: a gauge that fills up, and the button that replaces it when the trick is ready.
/// </summary>
public sealed class AngerSliderControl : Component
{
    SkillInfo? mySkillInfo;
    MyCharacter? myCharacter;

    /// <summary>Whether the trick has become ready but its sound hasn't been played yet.</summary>
    bool isReadySoundPending;

    public AngerSlider myAngerSlider;
    public CharacterSkillBtn mySkillBtn;

    /// <summary>Played when the trick becomes ready, but not when its button only reappears after being hidden.</summary>
    public AudioSource? myReadySound;

    public static AngerSliderControl? Instance { get; private set; }
    public bool HasInit { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void InitSkill(MyCharacter? character, int index)
    {
        HasInit = true;
        this.StopListening();
        myCharacter = character;
        mySkillInfo = AngerSlider.FindSkill(character, index);
        if (character != null)
        {
            this.Listen(character.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStartHandler);
            this.Listen(character.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEndHandler);
            this.Listen(character, nameof(character.OnSkillReady), ShowReady);
            this.Listen(character, nameof(character.OnRelive), (MyCharacter _) => HandleRespawn());
        }
        mySkillBtn.InitSkill(character, index);
        myAngerSlider.InitSkill(character, index);
        ResetButtonState();
    }

    public bool CanUseSkill =>
        myCharacter.IsAlive() && mySkillInfo != null && myCharacter.myCharacterEntity!.GetAnger() >= mySkillInfo.CostAnger;

    public void ResetButtonState()
    {
        Show(CanUseSkill);
        if (!CanUseSkill) myAngerSlider.ResetAnger();
    }

    void ShowReady()
    {
        isReadySoundPending |= !mySkillBtn.Obj.Active;
        Show(canUse: true);
        // Wait until the hit has been processed, because it may also knock the character out. The sound is then played after the respawn.
        myCharacter!.After(0, PlayReadySound);
    }

    void HandleRespawn()
    {
        if (!CanUseSkill) ResetButtonState();
        PlayReadySound();
    }

    void PlayReadySound()
    {
        if (!isReadySoundPending || !this.IsAlive() || myCharacter is not { myActionAgent.IsCurrentDie: false }) return;
        isReadySoundPending = false;
        if (mySkillBtn.Obj.Active) myReadySound?.Play();
    }

    void Show(bool canUse) => (myAngerSlider.Obj.Active, mySkillBtn.Obj.Active) = (!canUse, canUse);

    bool IsThisSkill(BaseAction? action) => action is SkillAction skill && skill.GetSkillID() == mySkillInfo?.ClassId;

    /// <summary>Ignores skills that last while their button is held, because their display changes only when they end.</summary>
    void ActionStartHandler(SceneObject obj, BaseAction action)
    {
        if (!IsThisSkill(action) || mySkillInfo!.IsSkillDown) return;
        ResetButtonState();
        if (myAngerSlider.Obj.Active) myAngerSlider.SetClearAnger((SkillAction)action);
    }

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (IsThisSkill(action) && mySkillInfo!.IsSkillDown) ResetButtonState();
    }
}
