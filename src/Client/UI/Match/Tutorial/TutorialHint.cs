using Engine;

namespace Client;

/// <summary>
/// Hides a hint of the tutorial while the player has to fetch a weapon first. With <see cref="myForWeapon"/>, it shows the hint only then.
/// </summary>
public sealed class TutorialHint : Component
{
    public List<SceneObject> myParts = [];
    public bool myForWeapon;

    protected override void EachFrame()
    {
        var isVisible = TutorialPanel.Instance is not { } panel || panel.NeedsWeapon == myForWeapon;
        foreach (var part in myParts) part.Active = isVisible;
        // A button isn't highlighted without its hint.
        if (!isVisible && Obj.Parent is { } button) GlobalUIManager.Instance?.UnfocusUI(button);
    }
}
