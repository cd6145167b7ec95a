using System.Collections;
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
            this.Listen(character, nameof(character.OnRelive), (MyCharacter _) => HandleRelive());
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
        // Wait until the hit has been processed, because it may also knock the character out. The sound is then played after the revival.
        myCharacter!.After(0, PlayReadySound);
    }

    void HandleRelive()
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

/// <summary>A gauge that fills with the character's anger, and drains while the trick is active.</summary>
public sealed class AngerSlider : Component
{
    /// <summary>
    /// The gauge moves by <see cref="ApproachFraction"/> of the remaining distance per frame, until it is within <see cref="SnapDistance"/>
    /// of its target.
    /// </summary>
    const float SnapDistance = 0.01f, ApproachFraction = 0.2f;

    SkillInfo? mySkillInfo;
    MyCharacter? myCharacter;
    Routine? myAngerUpCorotine, myAngerClearCorotine;
    bool myIsInAngle;

    public Slider mySlider;
    public Text myText;

    /// <summary>Scaled with the gauge.</summary>
    public SceneObject? mySliderEffect;

    public static SkillInfo? FindSkill(MyCharacter? character, int index)
    {
        if (character == null) return null;
        var skills = character.myCharacterEntity!.CharacterInfo.SkillList;
        return index < skills.Count ? SkillInfo.Find(skills[index]) : null;
    }

    float AngerFraction
    {
        get
        {
            if (!myCharacter.IsAlive()) return 0;
            var entity = myCharacter.myCharacterEntity!;
            return (float)entity.GetAnger() / entity.GetProp(PropType.MaxAnger);
        }
    }

    public void InitSkill(MyCharacter? character, int index)
    {
        this.StopListening();
        myCharacter = character;
        mySkillInfo = FindSkill(character, index);
        if (character?.myCharacterEntity is { } entity) this.Listen(entity, nameof(entity.OnAngerUpdated), AngerChangedHandler);
        SetFraction(AngerFraction);
    }

    /// <summary>Shows the current anger immediately, without animation.</summary>
    public void ResetAnger()
    {
        myAngerClearCorotine?.Stop();
        myIsInAngle = false;
        SetFraction(AngerFraction);
    }

    public void SetClearAnger(SkillAction action)
    {
        myAngerClearCorotine?.Stop();
        var start = Time.Seconds - TimeManager.Instance.CalcTimeElapsed(action.myEntity!.StartTime);
        myAngerClearCorotine = Run(SmoothClearAnger(start, mySkillInfo!.StatusTime));
    }

    protected override void WhenEnabled() => Follow();
    protected override void WhenDisabled() => myIsInAngle = false;

    void AngerChangedHandler(CharacterEntity character, int oldAnger, int newAnger) => Follow();

    void Follow()
    {
        if (myIsInAngle || !myCharacter.IsAlive() || !Obj.ActiveInTree) return;
        myAngerUpCorotine?.Stop();
        myAngerUpCorotine = Run(SmoothAddAnger(AngerFraction));
    }

    IEnumerator SmoothAddAnger(float target)
    {
        while (MathF.Abs(mySlider.Value - target) > SnapDistance)
        {
            SetFraction(float.Lerp(mySlider.Value, target, ApproachFraction));
            yield return null;
        }
        SetFraction(target);
    }

    IEnumerator SmoothClearAnger(double start, float total)
    {
        myIsInAngle = true;
        while (Time.Seconds - start < total)
        {
            SetFraction(1 - (float)(Time.Seconds - start) / total);
            yield return null;
        }
        myIsInAngle = false;
        Follow();
    }

    void SetFraction(float level)
    {
        mySlider.Value = level;
        mySliderEffect?.LocalScale = new(1, mySlider.Value, 1);
        var percent = $"{(int)(mySlider.Value * 100)}%";
        if (myText.Content != percent) myText.Content = percent;
    }
}
