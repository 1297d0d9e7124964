using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Ground that somebody marks from afar. What comes down there meets everybody: whoever steers and leaves it has it meet the foes. Rows of <c>bossActs</c> say what lies
/// where, and what one sees coming.
/// </summary>
internal sealed class OpenMarks : Component
{
    /// <summary>What it costs the player's hero at least, as a share of all health; friends pay what any mark costs them.</summary>
    private const float Hurts = 0.09f;

    /// <summary>What rolls comes bouncing from so far, where one doesn't see it yet, and rolls from so far before the hero, or from the edge of the ground. It touches them as the mark comes down. Its middle is so high, and it meets whom it touches.</summary>
    private const float ComesFrom = 9, RollsFrom = 4.5f, RollsAt = 8, Touches = 0.8f, Middle = 0.6f, Width = 0.75f, BounceSeconds = 0.6f, BouncesHigh = 1.6f;

    /// <summary>What has fallen lies there for a while: whoever runs into it sends it on.</summary>
    private const float BallMiddle = 0.3f, BallSeconds = 5;

    private const float WordsSeconds = 2.2f, BlowSeconds = 2, Hall = 12;
    private const long Blow = 306000005;
    private const int UnitSound = 4;

    private readonly List<EffectBossWarn> marks = [];
    private BossActNode? heard;

    /// <summary>What is on its way, and the lane along which it comes.</summary>
    private (SceneObject? Thing, Vector3 Way, EffectBossWarn? Lane) rolling;

    private static bool IsOver => SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false };

    /// <param name="from">Whence: marks around the player's hero lie away from there, those around a foe away from the hero.</param>
    /// <param name="by">One of the foes.</param>
    /// <param name="looks">Whose blow one sees and hears.</param>
    public void Lay(BossActNode act, Vector3 from, CharacterState by, string looks)
    {
        foreach (var mark in act.marks)
            CallLater(() => Lay(act, mark, from, by, looks), mark.After);
    }

    private void Lay(BossActNode act, BossActNode.Mark mark, Vector3 from, CharacterState by, string looks)
    {
        if (IsOver || by == null || CharacterManager.Steered is not { isDie: false } hero || AISkillHandler.GetNode(mark.Blow) is not { } row)
            return;
        var isAtHero = mark.Around is BossActNode.Around.Hero or BossActNode.Around.HeroNow;
        var middle = isAtHero ? hero.Object.Position : by.Object.Position;
        var way = middle - (isAtHero ? from : hero.Object.Position);
        var turn = Maths.Bearing(way) + mark.Turn;
        for (var i = 0; i < mark.Count; i++)
        {
            var yaw = turn + i * 360f / mark.Count;
            var sign = marks.Find(static mark => mark.IsFree);
            if (sign == null)
                marks.Add(sign = Object.AddComponent<EffectBossWarn>());
            sign.Outlives = true;
            var rolls = act.sends != null && mark.Long > 0;
            sign.Init(row, by, middle + To(yaw) * mark.Far, rolls ? row.warn_time + (mark.Long - mark.Far) / RollsAt : null, yaw + mark.Yaw, lands => Land(lands, by, looks, rolls), new Vector2(mark.Wide, mark.Long));
            if (rolls)
            {
                sign.FillIn(row.warn_time);
                Roll(act, middle, To(yaw + mark.Yaw), row.warn_time, sign);
            }
            else if (act.sends is { } ball)
                Drop(ball, middle, row.warn_time);
        }
    }

    /// <summary>Its lane is red until it has got to the player's hero, wherever they have run on it.</summary>
    protected override void OnFrame()
    {
        if (rolling is ({ } thing, var way, { IsFree: false } lane) && thing != null && CharacterManager.Steered is { } hero && Vector3.Dot(hero.Object.Position - thing.Position, way) < Touches)
            lane.Land();
    }

    private static Vector3 To(float yaw) => Maths.Towards(yaw);

    /// <summary>Somebody rolls along the marked line, and has something to say.</summary>
    private void Roll(BossActNode act, Vector3 place, Vector3 way, float seconds, EffectBossWarn mark)
    {
        Navigation.Ray(place, place - way * RollsFrom, out var edge);
        var far = edge.IsBlocked ? Math.Max(0, edge.Distance - Middle) : RollsFrom;
        CallLater(() =>
        {
            if (IsOver)
                return;
            var thing = new SceneObject(act.sends!, Object) { Position = place - way * ComesFrom };
            thing.LookAt(place);
            rolling = (thing, way, mark);
            var body = new SceneObject("Body", thing) { Position = thing.Position + Vector3.UnitY * Middle + Bodies.InLane(2 * Middle, way) };
            var looks = new SceneObject("Looks", body) { LocalPosition = new Vector3(0, -Middle, 0) }.LookLike(act.sends!);
            Tossed.Begin(thing, () => place - way * far, BouncesHigh, BounceSeconds, lands: () =>
            {
                if (IsOver || CharacterManager.Steered is not { } hero)
                {
                    thing.Destroy();
                    return;
                }

                Rolling.Dust(thing.Position);
                Rolling.Begin(thing, body, hero, way, new PlaythingNode { deed = PlaythingDeed.Rolls, sends = act.sends, high = Middle, wide = Width });
                FightWords.Say(looks, heard != act ? act.says : FirstTimes.Another("RollsAgain"), WordsSeconds);
                heard = act;
            });
        }, seconds - Math.Max(0, far - Touches) / RollsAt - BounceSeconds);
    }

    private void Drop(string ball, Vector3 place, float seconds)
    {
        CallLater(() => Falling.Begin(Object, ball, 1, place), seconds - Falling.Seconds);
        CallLater(() =>
        {
            if (!IsOver && SceneBaseManager.instance!.Put(new PlaythingNode { deed = PlaythingDeed.Rolls, model = ball, sends = ball, high = BallMiddle, wide = Width, at = place }) is { } left)
                left.CallLater(left.Object.Destroy, BallSeconds);
        }, seconds);
    }

    /// <param name="rolls">What rolls there meets the foes by itself.</param>
    private void Land(EffectBossWarn mark, CharacterState by, string looks, bool rolls)
    {
        if (IsOver || by == null || AISkillHandler.GetNode(Blow) is not { } row || CharacterManager.Steered is not { } steered)
            return;
        AudioController.Instance.PlayMusic(0, UnitSound, looks + "/Boom", by, true);
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, by);
        worth!.skill_Damage = row.GetSkillBattleValue(by.CharData!);
        foreach (var hero in SceneBaseManager.instance!.friendly.Where(unit => !unit.isDie && mark.Covers(unit.Object.Position)).ToArray())
            hero.HitForAtLeast(hero == steered ? (int)(Hurts * hero.maxHp) : 0, row, by, worth);

        if (rolls)
            return;
        var (from, way) = mark.Middle;
        var length = way.Length();
        for (var at = length > 0 ? 0.5f : 0; at <= length; at++)
            EffectPool.Instance.Show($"Effect/Prefabs/monster/{looks}/act", length > 0 ? from + way * (at / length) : from, BlowSeconds);
        foreach (var foe in BattleUtil.FoesNear(steered.Object.Position, Hall).Where(foe => mark.Covers(foe.Object.Position)).ToArray())
            Rolling.Strike(foe, steered, Rolling.Bowled, from);
    }
}
