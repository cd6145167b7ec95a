using Engine;

namespace Client;

/// <summary>A cooldown as a dial with the remaining seconds.</summary>
public sealed class CDCircleImage : CDBarBase
{
    public Image myCdImage;
    public Image? myCdBorder;
    public SceneObject? myPointer;
    public Text myCdLabel;

    public override void SetValue(float fraction)
    {
        myCdImage.Amount = 1 - fraction;
        if (myCdBorder != null)
        {
            myCdBorder.Amount = fraction;
            myCdBorder.Obj.Active = fraction < 1;
        }
        myPointer?.LocalAngles = new(0, 0, -360 * fraction);
        var seconds = (int)MathF.Ceiling(myCd - myCd * fraction);
        if (seconds >= 1) myCdLabel.Content = $"{seconds}";
    }
}
