using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>A gauge that fills with the character's anger, and drains while the trick is active.</summary>
public sealed class AngerSlider : Component
{
    /// <summary>
    /// The gauge moves by <see cref="ApproachFraction"/> of the remaining distance per frame, and stops within <see cref="StopDistance"/> of
    /// its target.
    /// </summary>
    const float StopDistance = 0.01f, ApproachFraction = 0.2f;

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
        while (MathF.Abs(mySlider.Value - target) > StopDistance)
        {
            SetFraction(float.Lerp(mySlider.Value, target, ApproachFraction));
            yield return null;
        }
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
