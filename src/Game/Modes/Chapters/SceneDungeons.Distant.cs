using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Some of those who wait at the end join in from afar while the waves before them are fought. What they do meets everybody: whoever leaves the marked ground has it meet the foes,
// and knows it when they come themselves. Nobody does so on auto.
public partial class SceneDungeons
{
    /// <summary>So long after the first foe is near it begins; foes further away than this are no fight yet.</summary>
    private const float Joins = 2.5f, Sight = 6;

    /// <summary>What it costs the player's hero at least, as a share of all health; friends pay what any mark costs them.</summary>
    private const float Hurts = 0.12f;

    /// <summary>What comes over the ground begins so far before the hero, and reaches them as the mark does. It is so large, and meets whom it touches.</summary>
    private const float ComesFrom = 4.5f, ComesAt = 8, Middle = 0.55f, Width = 0.7f, Size = 0.8f;
    private const float WordsSeconds = 2.2f, BlowSeconds = 2;
    private const float Ball = 0.3f, BallSeconds = 5;
    private const long Blow = 306000005;
    private const int UnitSound = 4;

    private readonly List<EffectBossWarn> distantMarks = [];
    private List<BossActNode> distant = [];
    private BossActNode? heard;
    private float joinsAt;
    private string guest = "";

    private void AwaitGuest()
    {
        distant = [.. RowsOf<BossActNode>(static row => row.wave > 0 && row.level == GameLibrary.dungeonId).OrderBy(static row => row.wave)];
        guest = QvDataNodeTable<MonsterAttrNode>.GetSingleton().FindDataByType(sceneNode?.boss ?? 0)?.icon_name ?? "";
    }

    private void HearGuest()
    {
        if (distant.Count == 0)
            return;
        var act = distant.FindLast(row => row.wave <= indexSpawn);
        if (act is null || isTaskDialoging || isDungeonsEnd || CharacterManager.Steered is not { isDie: false } hero
            || BattleUtil.FoesNear(hero.Object.Position, Sight).MaxBy(static foe => foe.maxHp) is not { state: not Modestatus.Boss } foe)
        {
            joinsAt = Time.Seconds + Joins;
            return;
        }

        if (Time.Seconds < joinsAt || EffectBossWarn.Shown.Any(mark => mark.Threatens(hero)))
            return;
        joinsAt = Time.Seconds + act.every;
        foreach (var mark in act.marks)
            CallLater(() => Lay(act, mark, foe), mark.After);
        if (heard == act)
            return;
        if (heard == null)
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("MeetsEverybody"));
        heard = act;
        if (act.sends == null)
            SceneUIManager.instance.Alive()?.InsDialogBubble(foe.Object, act.says, WordsSeconds);
    }

    /// <summary>Around the player's hero, away from who waits at the end; or around the largest foe, away from the hero.</summary>
    private void Lay(BossActNode act, BossActNode.Mark mark, CharacterState foe)
    {
        if (isDungeonsEnd || foe == null || CharacterManager.Steered is not { isDie: false } hero || AISkillHandler.GetNode(mark.Blow) is not { } row)
            return;
        var (middle, from) = mark.Around is BossActNode.Around.Hero or BossActNode.Around.HeroNow
            ? (hero.Object.Position, spwanList[^1].Object.Position) : (foe.Object.Position, hero.Object.Position);
        var turn = MathF.Atan2(middle.X - from.X, middle.Z - from.Z) / Maths.Radians + mark.Turn;
        for (var i = 0; i < mark.Count; i++)
        {
            var yaw = turn + i * 360f / mark.Count;
            var place = middle + Vector3.Transform(Vector3.UnitZ * mark.Far, Maths.Turn(yaw, Vector3.UnitY));
            var sign = distantMarks.Find(static mark => mark.IsFree);
            if (sign == null)
                distantMarks.Add(sign = Object.AddComponent<EffectBossWarn>());
            sign.Outlives = true;
            sign.Init(row, foe, place, null, yaw + mark.Yaw, lands => Land(lands, foe, act.sends == null || mark.Long == 0), new Vector2(mark.Wide, mark.Long));
            if (act.sends != null)
                Send(act, middle, Vector3.Transform(Vector3.UnitZ, Maths.Turn(yaw + mark.Yaw, Vector3.UnitY)), mark, row.warn_time);
        }
    }

    /// <summary>One sees what strikes there: it rolls along a line, and falls on a circle.</summary>
    private void Send(BossActNode act, Vector3 place, Vector3 way, BossActNode.Mark mark, float seconds)
    {
        if (mark.Long == 0)
        {
            CallLater(() => Falling.Begin(Object, act.sends!, 1, place), seconds - Falling.Seconds);
            CallLater(() => LeaveBall(act.sends!, place), seconds);
            return;
        }

        Navigation.Ray(place, place - way * ComesFrom, out var edge);
        var far = Math.Max(0, Math.Min(ComesFrom, edge.IsBlocked ? edge.Distance - Middle : ComesFrom));
        CallLater(() =>
        {
            if (isDungeonsEnd || CharacterManager.Steered is not { } hero)
                return;
            var thing = new SceneObject("Sent", Object) { Position = place - way * far };
            var body = new SceneObject("Body", thing) { LocalPosition = new Vector3(0, Middle, 0) };
            new SceneObject(act.sends!, body) { LocalPosition = new Vector3(0, -Middle, 0), LocalScale = new Vector3(Size) }.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + act.sends);
            Rolling.Begin(thing, body, hero, way, new PlaythingNode { deed = PlaythingDeed.Rolls, sends = act.sends, high = Middle, wide = Width });
            SceneUIManager.instance.Alive()?.InsDialogBubble(thing, act.says, WordsSeconds);
        }, seconds - far / ComesAt);
    }

    /// <summary>What has come down stays there: whoever runs into it sends it on.</summary>
    private void LeaveBall(string model, Vector3 place)
    {
        if (isDungeonsEnd)
            return;
        var ball = Put(new PlaythingNode { deed = PlaythingDeed.Rolls, model = model, sends = model, high = Ball, wide = Width, at = place });
        ball.CallLater(ball.Object.Destroy, BallSeconds);
    }

    private void Land(EffectBossWarn mark, CharacterState by, bool strikesFoes)
    {
        if (isDungeonsEnd || by == null || AISkillHandler.GetNode(Blow) is not { } row)
            return;
        AudioController.Instance.PlayMusic(0, UnitSound, guest + "/Boom", by, true);
        var (from, way) = mark.Middle;
        if (strikesFoes)
        {
            for (var at = 0.5f; at <= Math.Max(way.Length(), 1); at++)
                EffectPool.Instance.Show($"Effect/Prefabs/monster/{guest}/act", way == Vector3.Zero ? from : from + Vector3.Normalize(way) * at, BlowSeconds);
        }

        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, by);
        worth!.skill_Damage = row.GetSkillBattleValue(by.CharData!);
        foreach (var hero in mCurHero.Where(unit => unit != null && !unit.isDie && mark.Covers(unit.Object.Position)).ToArray())
        {
            var before = hero.currentHp;
            hero.HitBy(row, by, worth, false, true);
            if (hero == CharacterManager.Steered && before - hero.currentHp is var lost && lost < Hurts * hero.maxHp)
                hero.Hp((int)(Hurts * hero.maxHp) - lost, HUDType.DamageEnemy, true, by, false);
        }

        if (strikesFoes && CharacterManager.Steered is { } striker)
        {
            foreach (var foe in BattleUtil.FoesNear(striker.Object.Position, 2 * Sight).Where(foe => mark.Covers(foe.Object.Position)).ToArray())
                Rolling.Strike(foe, striker, Rolling.Bowled);
        }
    }
}
