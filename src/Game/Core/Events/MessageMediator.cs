/*
 * Keeps one combined delegate per message kind and calls it within the sender's call. The public
 * overloads only fix the argument types; Add, Remove and Find do the work on the shared table. The
 * first listener of a kind settles its delegate type, which holds until the last one is removed.
 */
namespace Harbour.Game;

/// <summary>What a message of the <see cref="MessageMediator"/> is about.</summary>
public enum MessageMediatType
{
    MoveJoystick = 0,
    ShushiSkill1 = 1,
    gm_add_player_data_ret = 2,
    pve_dungeon_settlement_ret = 3,
    pve_eventdungeon_settlement_ret = 4,
    pve_arena_settlement_ret = 5,
    common_endless_trial_settlement_ret = 6,
    pve_throne_settlement_req = 7,
    new_equip_list_ret = 8,
    new_item_list_ret = 9,
    new_equip_composite_set_ret = 10,
    new_equip_composite_one_key_ret = 11,
    new_equip_composite_item_ret = 12,
    new_equip_composite_set_info_ret = 13,
    new_equip_composite_materials_ret = 14,
    new_equip_forge_suit_ret = 15,
    common_up_hero_passive_attr_ret = 16,
    c_player_enter_scene = 17,
    pve_expedition_finish_ret = 18,
}

/// <summary>
/// Each number and choice of argument types makes a separate delegate type, and the table compares
/// these types exactly.
/// </summary>
public delegate void Act();

public delegate void Act<T>(T arg);

public delegate void Act<T1, T2>(T1 arg1, T2 arg2);

public delegate void Act<T1, T2, T3>(T1 arg1, T2 arg2, T3 arg3);

public delegate void Act<T1, T2, T3, T4>(T1 arg1, T2 arg2, T3 arg3, T4 arg4);

/// <summary>
/// Hands a message to those who wait for its kind. All listeners of a kind take the same arguments; calls that don't fit them
/// do nothing. Main thread only.
/// </summary>
public static class MessageMediator
{
    /// <summary>
    /// A kind without listeners has no entry, so the next listener added may bring another delegate
    /// type.
    /// </summary>
    private static Dictionary<MessageMediatType, Delegate> messageTable = [];

    public static void AddListener(MessageMediatType type, Act listener) => Add(type, listener);

    public static void AddListener<T>(MessageMediatType type, Act<T> listener) => Add(type, listener);

    public static void AddListener<T1, T2>(MessageMediatType type, Act<T1, T2> listener) => Add(type, listener);

    public static void AddListener<T1, T2, T3>(MessageMediatType type, Act<T1, T2, T3> listener) => Add(type, listener);

    public static void AddListener<T1, T2, T3, T4>(MessageMediatType type, Act<T1, T2, T3, T4> listener) => Add(type, listener);

    public static void RemoveListener(MessageMediatType type, Act listener) => Remove(type, listener);

    public static void RemoveListener<T>(MessageMediatType type, Act<T> listener) => Remove(type, listener);

    public static void RemoveListener<T1, T2>(MessageMediatType type, Act<T1, T2> listener) => Remove(type, listener);

    public static void RemoveListener<T1, T2, T3>(MessageMediatType type, Act<T1, T2, T3> listener) => Remove(type, listener);

    public static void RemoveListener<T1, T2, T3, T4>(MessageMediatType type, Act<T1, T2, T3, T4> listener) =>
        Remove(type, listener);

    /// <summary>Removes the listeners of every owner.</summary>
    public static void RemoveAllListener(MessageMediatType type) => messageTable.Remove(type);

    /// <summary>
    /// Listeners run in the order they were added; an exception in one reaches the sender and keeps
    /// the later ones from running.
    /// </summary>
    public static void Dispatch(MessageMediatType type) => Find<Act>(type)?.Invoke();

    /// <summary>
    /// T follows the argument's compile-time type: Dispatch(type, 5) looks for Act&lt;int&gt; and
    /// does not reach listeners added as Act&lt;long&gt;.
    /// </summary>
    public static void Dispatch<T>(MessageMediatType type, T arg) => Find<Act<T>>(type)?.Invoke(arg);

    public static void Dispatch<T1, T2>(MessageMediatType type, T1 arg1, T2 arg2) => Find<Act<T1, T2>>(type)?.Invoke(arg1, arg2);

    public static void Dispatch<T1, T2, T3>(MessageMediatType type, T1 arg1, T2 arg2, T3 arg3) =>
        Find<Act<T1, T2, T3>>(type)?.Invoke(arg1, arg2, arg3);

    public static void Dispatch<T1, T2, T3, T4>(MessageMediatType type, T1 arg1, T2 arg2, T3 arg3, T4 arg4) =>
        Find<Act<T1, T2, T3, T4>>(type)?.Invoke(arg1, arg2, arg3, arg4);

    /// <summary>
    /// Delegate.Combine throws on differing types, so a listener is joined only if its type equals
    /// the stored one; otherwise the table stays as it is. Combining makes a new delegate, so a
    /// listener added during a Dispatch of its kind is first heard at the next one.
    /// </summary>
    private static void Add(MessageMediatType type, Delegate listener)
    {
        if (!messageTable.TryGetValue(type, out var list))
            messageTable.Add(type, listener);
        else if (list.GetType() == listener.GetType())
            messageTable[type] = Delegate.Combine(list, listener);
    }

    /// <summary>
    /// The type check comes first because Delegate.Remove throws on differing types. Of a listener
    /// added twice only the last entry goes; when nothing is left, Remove returns null and the
    /// kind's entry is dropped.
    /// </summary>
    private static void Remove(MessageMediatType type, Delegate listener)
    {
        if (!messageTable.TryGetValue(type, out var list) || list.GetType() != listener.GetType())
            return;
        if (Delegate.Remove(list, listener) is { } rest)
            messageTable[type] = rest;
        else
            messageTable.Remove(type);
    }

    /// <summary>
    /// Gives null both for a kind without listeners and for one whose delegate type differs, which
    /// is how a Dispatch that doesn't fit ends quietly.
    /// </summary>
    private static T? Find<T>(MessageMediatType type) where T : Delegate => messageTable.GetValueOrDefault(type) as T;
}
