/*
 * Pairs static events with methods that raise them, because C# lets only the declaring class
 * invoke an event. Firing without subscribers does nothing; otherwise the handlers run one after
 * another before the method returns. A static event keeps its subscribers referenced until they
 * unsubscribe.
 */
namespace Client;

public static partial class MyEventManager
{
    public static event Action<long>? OnSmoothPing;
    public static void FireSmoothPing(long delay) => OnSmoothPing?.Invoke(delay);

    public static event Action? OnWeaponRedPointUpdate;
    public static void FireWeaponRedPointUpdate() => OnWeaponRedPointUpdate?.Invoke();

    public static event Action? OnWeaponManualRedPointUpdate;
    public static void FireWeaponManualRedPointUpdate() => OnWeaponManualRedPointUpdate?.Invoke();

    public static event Action? OnCharacterRedPointUpdate;
    public static void FireCharacterRedPointUpdate() => OnCharacterRedPointUpdate?.Invoke();

    public static event Action<int>? OnCollectionRedPointUpdate;
    public static void FireCollectionRedPointUpdate(int id) => OnCollectionRedPointUpdate?.Invoke(id);
}
