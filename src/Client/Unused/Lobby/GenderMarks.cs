/*
 * One component switches its main toggle off when another toggle below it is chosen; the other
 * picks an icon by the player's gender.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Collapses a gender selection once a gender has been chosen.</summary>
public sealed class SexBtnToggle : Component
{
    public ToggleGroup myGroup;
    public Toggle myToggle;

    protected override void WhenCreated()
    {
        myGroup.MayBeOff = false;
        foreach (var toggle in Obj.FindAllInChildren<Toggle>(includeInactive: true))
            if (toggle != myToggle) toggle.Changed += Fold;
    }

    void Fold(bool isChosen)
    {
        // A toggle that goes off reports a change too, so only the one that goes on may fold the
        // selection.
        if (isChosen && myToggle.IsOn) myToggle.IsOn = false;
    }
}

/// <summary>Shows the player's own gender.</summary>
public sealed class SexIcon : Component
{
    public Image myIcon;
    public Sprite? myMaleSprite, myFemaleSprite;

    /// <summary>
    /// Whatever isn't Male, including a missing player, gets myFemaleSprite.
    /// </summary>
    protected override void WhenStarted() =>
        myIcon.Sprite = MeManager.MainPlayer?.Gender == GenderType.Male ? myMaleSprite : myFemaleSprite;
}
