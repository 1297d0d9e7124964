using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player asks of the hero; several at a time.</summary>
[Flags]
public enum TOUCH_KEY
{
    Idle = 0, Run = 1, Attack = 2, Skill1 = 4, Skill2 = 8, Skill3 = 16, Skill4 = 32, Summon1 = 64, Summon2 = 128, Summon3 = 256,
    UnderAttack = 2048, Dead = 4096, AssisHero1 = 8192, AssisHero2 = 16384, AssisHero3 = 32768,
}

/// <summary>What units ask of the player's buttons.</summary>
public interface ITouchHandler
{
    void Clear();

    bool IsTouched(TOUCH_KEY key);

    void Touch(TOUCH_KEY key);

    void Release(TOUCH_KEY key);
}

/// <summary>Which of the player's buttons are down.</summary>
[PerScene]
public sealed partial class TouchHandler : ITouchHandler
{
    private static TouchHandler? instance;

    private TOUCH_KEY mKeyValue;

    /// <summary>Where the stick last pointed.</summary>
    public System.Numerics.Vector3 mOffset;

    public static TouchHandler GetInstance() => instance ??= new TouchHandler();

    public void Clear() => mKeyValue = 0;

    /// <summary>One of the keys is down.</summary>
    public bool IsTouched(TOUCH_KEY key) => (mKeyValue & key) != 0;

    public void Touch(TOUCH_KEY key) => mKeyValue |= key;

    public void Release(TOUCH_KEY key) => mKeyValue &= ~key;
}
