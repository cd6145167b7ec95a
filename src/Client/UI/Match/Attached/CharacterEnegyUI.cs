/*
 * Polls the character's energy into a slider each frame, while events hide the slider during a
 * knock-out and play an animation when a skill fails for lack of energy.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The energy for dodges, which regenerates automatically.</summary>
public sealed class CharacterEnegyUI : AttachToCharacterUI
{
    const string NotEnoughEnergyAnimation = "CharacterEnergyNotEnough";

    public SceneObject mySliderObject;
    public Slider mySlider;
    public Animator? myAnimator;

    public override void Init(MyCharacter character)
    {
        // Must run first, because it ends all earlier subscriptions and would drop any made before
        // it.
        base.Init(character);
        mySlider.Max = character.myCharacterEntity!.GetProp(PropType.MaxEnegy);
        this.Listen(character, nameof(character.OnDie), UpdateSlider);
        this.Listen(character, nameof(character.OnRelive), UpdateSlider);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnDoCharacterSkillFailed), SkillFailed);
        UpdateSlider();
    }

    void UpdateSlider() => mySliderObject.Active = !myCharacter!.myActionAgent.IsCurrentDie;

    void SkillFailed(int code)
    {
        if (code == ErrCode.ENEGY_NOT_ENOUGH) myAnimator?.CrossFade(NotEnoughEnergyAnimation, 0.1f);
    }

    protected override void EachFrame()
    {
        // myCharacter is null before Init and stays set after the character's removal, hence the
        // check.
        if (myCharacter.IsAlive()) mySlider.Value = myCharacter.myCharacterEntity!.GetEnegy();
    }
}
