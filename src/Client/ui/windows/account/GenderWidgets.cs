using Common;
using Engine;

namespace Client;

/// <summary>Remembers which gender is chosen among several toggles.</summary>
public sealed class SelectGender : Component
{
    /// <summary>The toggles in the order of <see cref="GenderType"/>.</summary>
    public List<SceneObject> myGenderList = [];

    public ToggleGroupDispatcher myChoice;
    public int myGender;

    protected override void WhenCreated() => myChoice.myToggleChangedEvent += chosen => { if (chosen != null) myGender = myGenderList.IndexOf(chosen); };

    public void Choose(GenderType gender) => myChoice.myDefaultObj = myChoice.CurrentSelect = myGenderList[(int)gender];
}

/// <summary>Folds a choice of gender together once something is chosen.</summary>
public sealed class SexBtnToggle : Component
{
    public ToggleGroup myGroup;
    public Toggle myToggle;

    protected override void WhenCreated()
    {
        myGroup.MayBeOff = false;
        foreach (var toggle in Obj.GetAllBelow<Toggle>(inactiveToo: true))
            if (toggle != myToggle) toggle.Changed += on => { if (on && myToggle.IsOn) myToggle.IsOn = false; };
    }
}

/// <summary>Shows the own player's gender.</summary>
public sealed class SexIcon : Component
{
    public Image myIcon;
    public Sprite? myMaleSprite, myFemaleSprite;

    protected override void WhenStarted() =>
        myIcon.Sprite = MeManager.MainPlayer?.Gender == GenderType.Male ? myMaleSprite : myFemaleSprite;
}
