using Engine;

namespace Client;

/// <summary>Shows some objects only on screens with the aspect ratio of a tablet, and others only on all other screens.</summary>
public sealed class IpadSpecialUI : ScreenFitter
{
    public List<SceneObject> myIpadObjs = [], myNormalObjs = [];

    protected override void Fit()
    {
        foreach (var obj in myIpadObjs) obj.Active = IsTablet;
        foreach (var obj in myNormalObjs) obj.Active = !IsTablet;
    }
}
