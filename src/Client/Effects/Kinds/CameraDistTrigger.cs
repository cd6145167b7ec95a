/*
 * Gives CameraTrigger the setting to blend towards: a clone of the current one in which only the
 * distance changes.
 */
namespace Client;

/// <summary>Moves the camera closer or farther away.</summary>
public sealed class CameraDistTrigger : CameraTrigger
{
    public float myDistAdd, myDistScale = 1;

    protected override CameraSetting GetTargetSetting(CameraSetting current)
    {
        var setting = current.Clone();
        // Scale applies before the addition: 10 with scale 1.5 and addition 2 gives 17.
        setting.dist = current.dist * myDistScale + myDistAdd;
        return setting;
    }
}
