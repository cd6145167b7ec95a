/*
 * Applies myActive to an object and everything below it: materials show the state, while input
 * areas, the joystick and the skill button are switched on or off.
 */
using Engine;

namespace Client;

/// <summary>Enables elements of the interface, or disables them and turns them grey.</summary>
public sealed class ActiveUIBehaviour : SetActiveBehaviour
{
    protected override void SetActive(SceneObject obj)
    {
        foreach (var element in obj.FindAllInChildren<Element>(includeInactive: true))
            if (element is NoDrawingRayCast area) area.Target = myActive;
            else if (myActive) element.Material = null;
            else if (element is Text) element.Material = GuideManager.Instance!.myGrayFontMat;
            else if (element is Image or RawImage) element.Material = GuideManager.Instance!.myGrayMat;
        if (obj.Get<JoyStick>() is { } stick) stick.Enabled = myActive;
        if (obj.FindInChildren<DragSkillButton>(includeInactive: true) is { } button) button.Enabled = myActive;
    }
}
