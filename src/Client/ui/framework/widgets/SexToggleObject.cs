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
        if (!isOn || MeManager.MainPlayer is not { } player || player.Gender == Sex) return;
        // waits for OperPlayerChangeGender: ask for Sex; when it is refused, the toggle of the kept gender goes on again
    }
}
