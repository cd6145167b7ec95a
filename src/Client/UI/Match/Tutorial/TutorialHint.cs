using Engine;

namespace Client;

/// <summary>
/// Hides a hint of the tutorial while the player has to fetch a weapon first. With <see cref="myForWeapon"/>, it shows the hint only then.
/// </summary>
public sealed class TutorialHint : Component
{
    public List<SceneObject> myParts = [];
    public bool myForWeapon;

    // Runs after the events of the tutorial, so that a highlight that they start is removed before it is drawn.
    protected override void LateFrame()
    {
        var panel = TutorialPanel.Instance;
        var isVisible = panel == null || panel.NeedsWeapon == myForWeapon;
        foreach (var part in myParts) part.Active = isVisible;
        // A button isn't highlighted without its hint. Players who have already thrown the weapon know the button, so the screen doesn't
        // get dark while they aim again.
        if ((!isVisible || panel?.WasUnarmed == true) && Obj.Parent is { } button) GlobalUIManager.Instance?.UnfocusUI(button);
    }
}
