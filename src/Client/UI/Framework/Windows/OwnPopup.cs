using System.Reflection;

namespace Client;

/// <summary>Opens windows for those who know no more than a name: tiles, buttons, tools.</summary>
static class OwnPopup
{
    /// <summary>Calls the window's own static Popup, which fills it. A window whose class has none opens as it is.</summary>
    public static void Open(string window)
    {
        if (Find(window) is { } own) own.Invoke(null, BindingFlags.OptionalParamBinding, null, [.. own.GetParameters().Select(static _ => Type.Missing)], null);
        else WindowManager.Instance.Popup(window);
    }

    /// <returns>What a window must be told when it opens; "" for most.</returns>
    public static string Needs(string window) => string.Join(", ", Find(window)?.GetParameters().Where(static need => !need.IsOptional).Select(static need => need.Name) ?? []);

    /// <summary>Of several the one that needs least.</summary>
    static MethodInfo? Find(string window) => typeof(OwnPopup).Assembly.GetType($"{nameof(Client)}.{window}")?.GetMember("Popup", MemberTypes.Method, BindingFlags.Public | BindingFlags.Static)
        .Cast<MethodInfo>().MinBy(static popup => popup.GetParameters().Count(static need => !need.IsOptional));
}
