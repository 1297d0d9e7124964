/*
 * Lets the player's hero pick up what lies on a court, in one of two ways. A purse near a fleeing
 * hero flies to them from OnFrame; anything else, or a purse simply run over, is taken in
 * OnTriggerEnter. Both ways call SetBuff, which shows the eaten effect, applies what resultType
 * stands for and plays a sound, and then they switch the object off.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

/// <summary>Something that lies on a court: the player's hero runs over it, it does what it does, and is gone.</summary>
public sealed class BuffPoint : Component, ITriggerListener
{
    private const string Looks = "Effect/Prefabs/Item/";
    private const int ItemSound = 5;
    private const float Shown = 1, TurnPace = 90;

    public ResultType resultType;
    /// <summary>
    /// Read for the three Activity results alone, where the enum's number is the count collected.
    /// SmallPurse and BigPurse count a fixed 1 and 3 instead.
    /// </summary>
    public SizeType sizeType = SizeType.One;

    /// <summary>Percent.</summary>
    public int SpeedUp = 20, SpeedDown = 20;

    /// <summary>Percent of the most health.</summary>
    public float hpRate = 10;

    /// <summary>What lies there.</summary>
    public enum ResultType
    {
        SpeedUp, SpeedDown, Dizziness, AddBlood, SmallPurse, BigPurse, ActivitySmallPurse, ActivityBigPurse, ActivityExp,
        Invincible, Poison,
    }

    /// <summary>What a purse counts.</summary>
    public enum SizeType { One = 1, Three = 3 }

    /// <summary>Whoever sees it wants it.</summary>
    public bool IsWelcome => resultType is not (ResultType.SpeedDown or ResultType.Dizziness or ResultType.Poison);

    /// <summary>Somebody has picked up one piece of gold here.</summary>
    public bool IsTaken => resultType == ResultType.SmallPurse && !Object.Active;

    private bool IsPurse => resultType is ResultType.SmallPurse or ResultType.BigPurse;

    /// <summary>Whoever runs for their life has no time to aim: gold so near to them flies into their hand, so fast.</summary>
    private const float Grasp = 1.5f, InHand = 0.4f, Flies = 16;

    /// <summary>
    /// Set in the first frame within Grasp and not set back, so a purse that has started keeps
    /// chasing a runner who gets farther away again.
    /// </summary>
    private bool comes;

    /// <summary>What lies there turns: stones and mushrooms don't.</summary>
    protected override void OnFrame()
    {
        if (IsPurse && CharacterManager.Steered is { isDie: false } runner && (comes || IsInGrasp(runner)))
        {
            comes = true;
            // Flies is per second: a frame of 0.02 s brings the purse 0.32 nearer. Until it is
            // within InHand the method returns, so a flying purse doesn't turn.
            Object.Position = Maths.MoveTowards(Object.Position, runner.Object.Position, Flies * Time.Delta);
            if (!BattleUtil.ReachPos(runner.Object.Position, Object.Position, InHand))
                return;
            SetBuff(runner);
            Object.Active = false;
            return;
        }

        if (Object.Find("Look") is { } look)
            look.LocalAngles = new Vector3(0, Time.Seconds * TurnPace, 0);
    }

    /// <summary>
    /// Needs a scene whose RunsTo is set as well as nearness. Without a living scene the pattern
    /// fails, and the purse waits to be run over.
    /// </summary>
    private bool IsInGrasp(CharacterState runner) =>
        BattleUtil.ReachPos(runner.Object.Position, Object.Position, Grasp) && SceneBaseManager.instance.Alive() is { RunsTo: not null };

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        // The collider only tells by its tag that the player touched it. Whoever receives is
        // playerCS, and when there is none the thing stays where it lies.
        if (other.Object.Tag != "Player" || CharacterManager.playerCS.Alive() is not { } player)
            return;
        SetBuff(player);
        Object.Active = false;
    }

    private void SetBuff(CharacterState player)
    {
        ShowEaten();
        // Poison met by an invincible player fits no case, so it does no harm, yet it is still
        // shown, heard and used up.
        switch (resultType)
        {
            case ResultType.SpeedUp: Give(player, Fast, SpeedUp, 4); break;
            case ResultType.SpeedDown: Give(player, Slow, SpeedDown, 4); break;
            case ResultType.Dizziness: Give(player, Dizzy, 20, 3); break;
            case ResultType.Invincible: Give(player, ESInvincible, 0, 3); break;
            // Hp takes damage, so a negative number heals: with hpRate 10 and a maxHp of 1250 this
            // passes -125.
            case ResultType.AddBlood: player.Hp(-Share(player), HUDType.DamageEnemy, false, null, false); break;
            case ResultType.Poison when !player.Invincible: player.Hp(Share(player), HUDType.DamageEnemy, false, null,
                false); break;
            case ResultType.SmallPurse: Collect(1); break;
            case ResultType.BigPurse: Collect(3); break;
            case ResultType.ActivitySmallPurse or ResultType.ActivityBigPurse
                or ResultType.ActivityExp: Collect((int)sizeType); break;
        }

        if (IsPurse)
            AudioController.Instance.PlayGoldEffectSound("gold", player, SceneBaseManager.instance.Alive()?.PitchOfFind ?? 1);
        else
            AudioController.Instance.PlayMusic(0, ItemSound, "item", player, true);
    }

    /// <summary>
    /// The cast cuts the fraction off: 10 percent of 1255 gives 125, and of 9 gives 0.
    /// </summary>
    private int Share(CharacterState player) => (int)(hpRate * 0.01f * player.maxHp);

    private static void Collect(int count) => SceneBaseManager.instance.Alive()?.CollectItems(count);

    /// <summary>
    /// Passes no attacker and no skill row, and level 1, so a buff given from here has to manage
    /// without them.
    /// </summary>
    private static void Give(CharacterState player, SkillBuffType buff, float value, float seconds) =>
        SkillBuffManager.GetInst().AddBuffs(value, (long)buff, seconds, player, null, null, 1, true);

    private void ShowEaten()
    {
        // Purses, the activity ones too, fall to the last arm, and so would a new ResultType that
        // isn't listed.
        var name = resultType switch
        {
            ResultType.SpeedUp => "xianjing_jiasu_eat",
            ResultType.SpeedDown => "xianjing_jiansu_eat",
            ResultType.Dizziness => "xianjing_yun_eat",
            ResultType.Invincible => "xianjing_wudi_eat",
            ResultType.Poison => "xianjing_duyao_eat",
            ResultType.AddBlood or ResultType.ActivityExp => "yaoping_eat",
            _ => "jinbi_eat",
        };
        // Without an effect only the look is missing: SetBuff goes on and the result still counts.
        if (EffectPool.Instance.Spawn(Looks + name, Object.Position, Quaternion.Identity) is not { } shown)
            return;
        shown.Active = true;
        EffectPool.Instance.Despawn(shown, Shown, true);
    }
}
