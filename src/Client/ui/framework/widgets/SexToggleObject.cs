/*
 * Switches on the toggle of the player's present gender, and requests a change when another is
 * chosen.
 */
using Common;

namespace Client;

/// <summary>Chooses the player's gender.</summary>
public sealed class SexToggleObject : ToggleObject
{
    public GenderType Sex;

    protected override void Init()
    {
        if (MeManager.MainPlayer?.Gender == Sex) myToggle.IsOn = true;
    }

    protected override void OnValueChanged(bool isOn)
    {
        // Switching on in Init ends here, since the gender is already the same.
        if (!isOn || MeManager.MainPlayer is not { } player || player.Gender == Sex) return;
        OperPlayerChangeGender.DoOperation(Sex, (_, _) => Engine.Loop.Log.Info($"SexToggleObject --- player change gender {Sex}"), null);
    }
}
