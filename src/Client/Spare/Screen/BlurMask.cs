using Engine;

namespace Client;

/// <summary>Chooses the background that fits the screen's shape.</summary>
public sealed class BlurMask : ScreenFitter
{
    public SceneObject? myNormalBG, myIpadBG;

    protected override void Fit()
    {
        if (myNormalBG != null) myNormalBG.Active = !IsTablet;
        if (myIpadBG != null) myIpadBG.Active = IsTablet;
    }
}
