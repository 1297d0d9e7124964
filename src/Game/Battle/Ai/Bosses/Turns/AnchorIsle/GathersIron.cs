using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What both tricks of a stone have in common who wants to be heavy: anchors stand about, he rolls after the player's hero, and iron sticks to him.</summary>
internal abstract class GathersIron(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const string Anchor = "gw_020", RingModel = "ring_gold";
    private const float AnchorSize = 1.45f, RingSize = 1.9f, OverGround = 0.05f;

    /// <summary>So long a roll takes with its warning, and so long he catches his breath after it.</summary>
    private const float Rolls = 1.7f, Pause = 0.5f;

    private const float ComesFrom = 4, ComesHigh = 2, ComesSeconds = 0.6f;

    /// <summary>Where they sit on him, as shares of half his height, and which way up.</summary>
    private static readonly (Vector3 At, Vector3 Angles)[] Seats = [(new(-0.72f, 0.42f, 0.3f), new(10, 0, 58)), (new(0.72f, 0.42f, 0.3f), new(10, 0, -58)), (new(0, 0.9f, 0.1f), new(0, 0, 8))];

    private readonly List<ModelRenderer> aboard = [];
    private float rolledAt = float.MinValue;

    protected const float WordsSeconds = 1.8f;

    /// <summary>Those who aren't on him yet.</summary>
    protected List<ModelRenderer> Loose { get; } = [];

    protected SceneObject Ring { get; private set; } = null!;

    protected int Aboard => aboard.Count;

    protected bool IsRolling => Since < rolledAt + Rolls;

    public override bool ShowsFace => !IsRolling;

    /// <summary>What has once stuck to him never lets go of him.</summary>
    protected virtual bool StaysOnHim => false;

    /// <summary>Half of his height, in the measure of his own body: what sits on him grows with him.</summary>
    protected float Half { get; } = ThirdCamera.HeightOf(guest.Object) / guest.Object.LocalScale.X / 2;

    public override void Begin()
    {
        base.Begin();
        Ring = Show(RingModel, Middle, RingSize);
    }

    /// <param name="places">Where anchors stand around the middle of his floor: into the picture, and to the right. They come flying from outside.</param>
    protected void Stand(IEnumerable<Vector2> places)
    {
        foreach (var place in places)
        {
            var at = Beyond(place.X, place.Y);
            var anchor = Show(Anchor, at + Vector3.Normalize(BattleUtil.Flat(at - Mind.MiddleOfFloor)) * ComesFrom, AnchorSize).GetComponent<ModelRenderer>()!;
            anchor.Play("idle");
            Tossed.Begin(anchor.Object, () => at, ComesHigh, ComesSeconds, lands: () =>
            {
                Rolling.Dust(at);
                FightSounds.Tell("bump", Guest);
            });
            Loose.Add(anchor);
        }
    }

    public override void Play()
    {
        foreach (var anchor in Loose)
            anchor.Object.LookAt(Guest.Object.Position with { Y = anchor.Object.Position.Y });
        if (!IsRolling && CharacterManager.Steered is { } hero)
            Guest.Object.LookAt(hero.Object.Position with { Y = Guest.Object.Position.Y });
    }

    public override void End()
    {
        base.End();
        Ring.Destroy();
        Loose.ForEach(static anchor => anchor.Object.Destroy());
        Mind.Move(Guest.Object.Position);
    }

    /// <summary>Here the player is wanted.</summary>
    protected void Lead(SceneObject to) => Ring.Position = to.Position + Vector3.UnitY * OverGround;

    protected ModelRenderer Nearest(Vector3 place) => Loose.MinBy(anchor => Between(anchor.Object.Position, place))!;

    protected bool MayRoll(float pause = Pause) => Since > rolledAt + Rolls + pause;

    protected void RollOn()
    {
        rolledAt = Since;
        Mind.LayMarks(Act);
    }

    /// <summary>It sticks to him, and kicks.</summary>
    protected void Stick(ModelRenderer anchor)
    {
        Loose.Remove(anchor);
        var (at, angles) = Seats[aboard.Count];
        aboard.Add(anchor);
        if (StaysOnHim)
            Keep(anchor.Object, at * Half, angles);
        else
            Stuck.On(Guest, Bone.Chest, anchor.Object, at * Half, angles);
        anchor.Play("run");
        FightSounds.Tell("bump", Guest);
        ThirdCamera.instance.Alive()?.DoShake(aboard.Count);
    }

    /// <summary>It is part of him from now on, and is seen at his end, too.</summary>
    protected void Keep(SceneObject thing, Vector3 at, Vector3 angles)
    {
        thing.SetParent(Guest.Object);
        Stuck.On(Guest.GetComponent<ModelRenderer>()!, Bone.Chest, thing, at, angles);
    }

    /// <summary>Whatever hangs on him, one sees his face.</summary>
    protected void FaceUs() => Guest.Object.LookAt(Guest.Object.Position - IntoPicture);

    protected void LetGo() => aboard.ForEach(static anchor => anchor.Object.Alive()?.Destroy());
}
