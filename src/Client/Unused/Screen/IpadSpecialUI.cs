using Engine;

namespace Client;

/// <summary>Shows some things only on screens as high as a tablet's, and others on all others.</summary>
public sealed class IpadSpecialUI : ScreenFitter
{
    public List<SceneObject> myIpadObjs = [], myNormalObjs = [];

    protected override void Fit()
    {
        foreach (var obj in myIpadObjs) obj.Active = IsTablet;
        foreach (var obj in myNormalObjs) obj.Active = !IsTablet;
    }
}
