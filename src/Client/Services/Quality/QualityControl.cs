using Engine;

namespace Client;

/// <summary>Lets the player select the quality level with a group of toggles.</summary>
public sealed class QualityControl : Component
{
    /// <summary>One toggle for each level, the lowest first.</summary>
    public List<Toggle> myToggles = [];

    public ToggleGroupDispatcher myDispatcher;

    protected override void WhenCreated()
    {
        myDispatcher.myDefaultObj = myToggles[SettingManager.Instance.QualityLevel].Obj;
        myDispatcher.myToggleChangedEvent += HandleToggleChanged;
    }

    void HandleToggleChanged(SceneObject? selected)
    {
        var level = myToggles.FindIndex(toggle => toggle.Obj == selected);
        if (level < 0) return;
        QualityAdjust.Instance.Level = level;
        SettingManager.Instance.QualityLevel = level;
    }
}
