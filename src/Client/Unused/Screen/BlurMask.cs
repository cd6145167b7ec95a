using Engine;

namespace Client;

/// <summary>Chooses the background that fits the screen's shape.</summary>
public sealed class BlurMask : ScreenFitter
{
    public SceneObject? myNormalBG, myIpadBG;

    protected override void Fit()
    {
        myNormalBG?.Active = !IsTablet;
        myIpadBG?.Active = IsTablet;
    }
}
