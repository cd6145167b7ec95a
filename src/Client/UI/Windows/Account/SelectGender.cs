using Common;
using Engine;

namespace Client;

/// <summary>A group of toggles for choosing a gender.</summary>
public sealed class SelectGender : Component
{
    /// <summary>The toggles in the order of <see cref="GenderType"/>.</summary>
    public List<SceneObject> myGenderList = [];

    public ToggleGroupDispatcher myChoice;
    public int myGender;

    protected override void WhenCreated() => myChoice.myToggleChangedEvent += chosen =>
    {
        if (chosen != null) myGender = myGenderList.IndexOf(chosen);
    };

    public void Choose(GenderType gender) => myChoice.myDefaultObj = myChoice.CurrentSelect = myGenderList[(int)gender];
}
