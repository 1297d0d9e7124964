using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has come along, in her rocking chair on the doorstep of her mother's bathing machine, and has a word for everything: the weather while it rolls, the robbers while they are there, and whoever
/// knocks at her walls. She only talks to somebody who steers, and never while somebody else does.
/// </summary>
internal sealed class Granny : Component
{
    private const string Looks = "person-127";

    /// <summary>How large she is, and where the doorstep lies, as shares of the cart's height and of its length behind the pony.</summary>
    private const float Tall = 0.6f, StepHigh = 0.33f, StepBehind = 0.82f;

    /// <summary>She rocks, so many degrees to and fro.</summary>
    private const float Rocks = 7, Pace = 2.6f;

    /// <summary>Each has their say before she does, and then she draws breath: longer while others fight.</summary>
    private const float Begins = 0.6f, Quiet = 0.5f, Breath = 1.4f, BreathInFight = 5, Knocked = 1, Seconds = 3.2f;

    /// <summary>What she says on the way, while they fight, and when somebody strikes the cart.</summary>
    private readonly Queue<string> rides = Lines("GrannyRides"), fights = Lines("GrannyFights"), knocks = Lines("GrannyKnocks");

    private static readonly string[] Cheers = ["claps", "laugh", "hurray", "wonder"];

    private CharacterState cart = null!;
    private ModelRenderer body = null!;
    private Vector3 stood;
    private int cheered;
    private float next, struckAt = float.NegativeInfinity;

    public static Granny Seat(CharacterState cart)
    {
        var made = new SceneObject("Granny", cart.Object).AddComponent<Granny>();
        (made.cart, made.body) = (cart, made.Object.AddComponent<ModelRenderer>());
        made.body.Model = Resources.Load<Model>("models/" + Looks);
        if (made.body.Model.Alive() is { Plain: var own } && cart.GetComponent<ModelRenderer>()?.Model.Alive() is { Plain: var its })
        {
            made.Object.LocalPosition = new Vector3(0, its.High.Y * StepHigh, its.Low.Z * StepBehind);
            made.Object.LocalScale = new Vector3(its.High.Y * Tall / own.High.Y);
        }

        made.next = Time.Seconds + Begins;
        cart.OnHit += _ => made.struckAt = Time.Seconds;
        return made;
    }

    protected override void OnFrame()
    {
        if (SceneBaseManager.instance.Alive() is { } scene && scene.Helpers.Select(static one => one.GetComponent<ModelRenderer>()).OfType<ModelRenderer>().FirstOrDefault(one => one.Model == body.Model) is { } down)
        {
            body.Enabled = false; // she has got down to talk, and is nowhere twice
            if (scene.isDungeonsEnd && scene.isWin && scene.Risen is { } hut)
            {
                scene.LastDeed = GetsChanged.Begin(hut, down);
                Enabled = false;
            }

            return;
        }

        if (SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false, HasToListen: false } || CharacterManager.Steered is not { } hero)
            return;
        Object.LocalAngles = new Vector3(Rocks * MathF.Sin(Time.Seconds * Pace), 180, 0);
        body.Gaze = hero.Object.Position + Vector3.UnitY;
        if (SceneBaseManager.instance.Alive() is { HasGuestCome: true })
        {
            Cheer();
            return;
        }

        var rolls = cart.Object.Position != stood;
        stood = cart.Object.Position;
        if (StoryRules.CartIsDriven && (rolls || SceneBaseManager.instance.Alive() is { Sight.IsSeen: true } or { IsRoadLeft: false }))
            return; // whoever drives has their eyes on the road
        if (FightBubble.Standing != null)
            next = Math.Max(next, Time.Seconds + Quiet);
        var isFight = Escort.IsFoughtFor(cart);
        if (Time.Seconds < next + (isFight ? BreathInFight : 0))
            return;
        if (!(Time.Seconds < struckAt + Knocked ? knocks : isFight ? fights : rides).TryDequeue(out var words))
            return;
        FightWords.Say(Object, words, Seconds);
        next = Time.Seconds + Seconds + Breath;
    }

    /// <summary>She looks on, and has no word for it: that is the guest's turn.</summary>
    private void Cheer()
    {
        if (Time.Seconds < next)
            return;
        body.Act(Cheers[cheered++ % Cheers.Length]);
        next = Time.Seconds + Seconds;
    }

    private static Queue<string> Lines(string key) => new(TI18N.GetLang(key).Split('|'));
}
