using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a unit that the server leads follow its word: walk to the last place, then turn as it was told.</summary>
public sealed class OtherPlayer : Component
{
    private const string Bubble = "Prefab/UIPanel/NpcHeadQipao";
    private const float Arrived = 0.3f, Lost = 25, DegreesASecond = 360;
    private const float ShortestLine = 3, SecondsALetter = 0.06f, BubbleBelowName = 0.2f;
    private const int FirstSkill = 4;

    /// <summary>From how far one reads who they are, and hears them. In a crowded town one wouldn't find who speaks further away.</summary>
    private const float Earshot = 7, TownEarshot = 4;

    /// <summary>Who is further away is in nobody's way.</summary>
    private const float Elbows = 1;

    private readonly List<ModelRenderer> near = [];
    private CharacterState? unit;
    private Vector3? goal;
    private float? turn;
    private SceneObject? words;
    private float height;

    /// <summary>Whose unit it is; none for foes.</summary>
    public RoleInfo? roleInfo { get; private set; }

    /// <summary>What a tap on somebody, or on who carries them, tells about them.</summary>
    public static void ShowCard(RoleInfo? who)
    {
        if (who is not null && !TouchRouter.IsOverWidget && !GUIManager.Instance.HasFullScreenUIActive() && Control.GetUIObject(UIPanelID.UIDialogue) == null)
            CityWays.OpenBeside(UIPanelID.FriendItemInfoTips, (long)who.playID);
    }

    /// <summary>Makes it the unit of another player, with their names so high above its feet.</summary>
    public void Introduce(RoleInfo role, float above)
    {
        (roleInfo, height) = (role, above);
        RefreshSocietyName(role.unionName);
    }

    /// <summary>Shows the guild, if there is one, above the player's name.</summary>
    public void RefreshSocietyName(string society)
    {
        var guild = society.Length > 0 ? $"[5eaeff]{Label.Escape(society)}[-]\n" : "";
        var name = Object.GetOrAddComponent<HeadName>();
        name.Sight = Earshot;
        name.IsHidden = GameLibrary.IsMajorScene() && UI_Setting.IsQuiet; // whose they are isn't clear to who has just arrived
        name.Show(guild + Label.Escape(roleInfo!.name), height);
    }

    public void Say(string text)
    {
        if (text.Length == 0 || !unit.IsStanding()
            || CharacterManager.player is not { } hero || Vector3.Distance(hero.Position, Object.Position) > (GameLibrary.IsMajorScene() ? TownEarshot : Earshot))
            return;
        if (words == null)
            words = CharacterManager.MakeHead(Bubble, "Words");
        if (words == null)
            return;
        PlaceWords();
        var (bubble, line) = (words.GetComponent<HeadBubble>()!, Label.Escape(text));
        words.Active = false;
        if (GameLibrary.IsMajorScene() && !(BattleUtil.IsInView(Object.Position) && bubble.HasRoom(line)))
            return; // nobody would see who speaks
        bubble.Say(line);
        CancelCalls(Silence);
        CallLater(Silence, ShortestLine + text.Length * SecondsALetter);
    }

    public void SetTargetPos(Vector3 pos) => goal = pos;

    /// <param name="angles">In degrees.</param>
    public void SetRot(Vector3 angles) => turn = angles.Y;

    /// <summary>Strikes at somebody once, or casts the skill of a button.</summary>
    public void Strike(CharacterState target, int skill)
    {
        if (unit.Alive() is not { isDie: false, pm: { } motion } || !motion.CanAttackState())
            return;
        motion.Stop(true);
        unit!.SetAttackTargetTo(target);
        motion.RotateTo(target.Object.Position);
        if (skill >= FirstSkill && (GameLibrary.GetMultiSegmentSkillNodeByCs(unit, skill)
            ?? GameLibrary.GetCurrentSkillNodeByCs(unit, skill)) is { } row)
            unit.attack!.Attack(AttackOccasion.Natural, row, null);
        else
            motion.ContinuousAttack();
    }

    protected override void OnCreated() => unit = GetComponent<CharacterState>();

    protected override void OnFrame()
    {
        if (unit.Alive() is not { isDie: false, pm: { } motion } || !motion.CanMoveState())
            return;
        if (goal is { } place)
            Walk(motion, place);
        else if (turn is { } wanted)
            TurnTo(motion.Walker, wanted);
        if (GameLibrary.IsMajorScene())
            PassOthers(motion);
    }

    protected override void OnLateFrame()
    {
        if (words != null && words.Active)
            PlaceWords();
    }

    /// <summary>Whoever takes the unit from the pool leads it anew.</summary>
    protected override void OnReturnedToPool() => Destroy();

    protected override void OnDestroyed()
    {
        if (words != null)
            words.Destroy();
    }

    private void OnTap(Vector3 place)
    {
        if (GameLibrary.IsMajorScene())
            ShowCard(roleInfo);
    }

    private void PlaceWords() =>
        words!.Position = BattleUtil.WorldToScreenPoint(Object.Position + new Vector3(0, height - BubbleBelowName, 0));

    private void Silence()
    {
        if (words != null)
            words.Active = false;
    }

    private void Walk(PlayerMotion motion, Vector3 place)
    {
        var distance = BattleUtil.V3ToV2Dis(motion.Walker.Position, place);
        if (distance > Lost)
        {
            motion.nav.Enabled = false;
            motion.Walker.Position = place;
            motion.nav.Enabled = true;
        }

        if (distance is > Arrived and <= Lost)
        {
            if (Company.IsTalking && IsThroughTalk(motion.Walker.Position, place))
            {
                motion.Stop(true); // until they are done
                return;
            }

            motion.Move(place, false);
            return;
        }

        motion.Stop(true);
        goal = null;
    }

    /// <summary>Who walks goes round who stands, and round the player's hero; who stands is gone round by the hero. Where somebody stands already, one has arrived beside them.</summary>
    private void PassOthers(PlayerMotion motion)
    {
        if (goal is null && GetComponent<ModelRenderer>() is { } body)
            CharacterManager.playerCS.Alive()?.pm.Alive()?.GoRound(body);
        ModelRenderer.FindNear(motion.Walker.Position, Elbows, near);
        foreach (var other in near)
        {
            var isResident = other.GetComponent<NPCMotion>() != null;
            if (!isResident && (goal is null || other.Object == Object || other.GetComponent<CharacterState>() == null) || !motion.GoRound(other))
                continue;
            if (goal is { } place && BattleUtil.V3ToV2Dis(other.Object.Position, place) < Elbows)
                goal = null;
        }

        if (goal is null && motion.nav.HasPath)
            motion.Stop(true);
    }

    /// <summary>Whether a way leads past people who talk, so near that one would be in their picture.</summary>
    private static bool IsThroughTalk(Vector3 from, Vector3 to)
    {
        if (CharacterManager.player.Alive() is not { } hero)
            return false;
        var (way, there) = ((to - from) with { Y = 0 }, (hero.Position - from) with { Y = 0 });
        var share = Math.Clamp(Vector3.Dot(there, way) / Math.Max(way.LengthSquared(), 0.01f), 0, 1);
        return (there - way * share).Length() < CreatePeople.RoomToTalk + 1;
    }

    private void TurnTo(SceneObject walker, float wanted)
    {
        var left = Maths.DeltaAngle(walker.Angles.Y, wanted);
        var step = DegreesASecond * Time.Delta;
        walker.Angles = new Vector3(0, walker.Angles.Y + Math.Clamp(left, -step, step), 0);
        if (MathF.Abs(left) <= step)
            turn = null;
    }
}

/// <summary>Who rides is tapped on their mount, too.</summary>
public sealed class OtherPlayerClick : Component
{
    private static readonly Vector3 Body = new(0.6f, 0.7f, 0.6f);

    private BoxCollider? body;

    public RoleInfo? roleInfo { get; set; }

    protected override void OnCreated()
    {
        body = Object.AddComponent<BoxCollider>();
        (body.Size, body.Centre) = (Body, new Vector3(0, Body.Y / 2, 0));
    }

    protected override void OnReturnedToPool()
    {
        body.Alive()?.Destroy();
        Destroy();
    }

    private void OnTap(Vector3 place) => OtherPlayer.ShowCard(roleInfo);
}
