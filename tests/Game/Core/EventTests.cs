/*
 * Checks the two ways in which game parts notify one another: EventManager, which raises typed
 * events for one id or for all, and MessageMediator, which sends messages with optional arguments
 * by message type. Listeners write to the shared list heard, so its order shows who was called and
 * when. Reflection also checks that pooled event classes carry their mark.
 */
using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public class EventTests : IDisposable
{
    private readonly Host host = new();
    private readonly List<string> heard = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void Listeners_of_the_id_hear_first_and_those_of_all_ids_hear_everything()
    {
        var events = new EventManager();
        // The listener for all ids is added first on purpose: the one for id 7 is still called
        // before it, so the order doesn't follow the adding. Id 8 and an event without id reach
        // only the general one.
        events.AddListener<EventStarStateChanged>(e => heard.Add("all " + e.starState));
        events.AddListener<EventStarStateChanged>(e => heard.Add("one " + e.starState), 7);

        events.Trigger(EventStarStateChanged.Get().reset(1, 2), 7);
        events.Trigger(EventStarStateChanged.Get().reset(1, 4), 8);
        events.Trigger(EventStarStateChanged.Get().reset(1, 8));

        Assert.Equal(["one 2", "all 2", "all 4", "all 8"], heard);
    }

    [Fact]
    public void A_listener_added_twice_hears_twice_until_it_is_removed_once()
    {
        var events = new EventManager();
        events.AddListener<Evt_Reconected>(Hear);
        events.AddListener<Evt_Reconected>(Hear);
        events.Trigger(new Evt_Reconected());
        events.RemoveListener<Evt_Reconected>(Hear);
        events.Trigger(new Evt_Reconected());
        // Removes the second entry. The removal after it finds none and must do nothing. The three
        // triggers are heard 2, 1 and 0 times, hence 3.
        events.RemoveListener<Evt_Reconected>(Hear);
        events.RemoveListener<Evt_Reconected>(Hear);
        events.Trigger(new Evt_Reconected());

        Assert.Equal(3, heard.Count);
    }

    [Fact]
    public void Listeners_may_leave_and_come_while_an_event_is_raised()
    {
        var events = new EventManager();
        // Declared before the lambda is assigned, because the lambda removes itself through this
        // variable.
        EventManager.EventDelegate<Evt_Reconected>? first = null;
        first = _ =>
        {
            heard.Add("first");
            events.RemoveListener<Evt_Reconected>(Hear);
            events.RemoveListener(first!);
            events.AddListener<Evt_Reconected>(_ => heard.Add("late"));
        };
        events.AddListener(first);
        events.AddListener<Evt_Reconected>(Hear);

        events.Trigger(new Evt_Reconected());
        events.Trigger(new Evt_Reconected());

        // Changes made during a trigger count from the next one: Hear is still called after its
        // removal, and "late" is silent until the second trigger, when it is the only one left.
        Assert.Equal(["first", "heard", "late"], heard);
    }

    [Fact]
    public void Every_pooled_event_is_marked_and_no_object_is_handed_out_twice()
    {
        var pooled = typeof(EventPool).Assembly.GetTypes()
            .Where(t => t.BaseType is { IsGenericType: true } b && b.GetGenericTypeDefinition() == typeof(EventBase<>)).ToList();
        // Counts the classes that derive directly from EventBase, so a new pooled event requires a
        // new number here.
        Assert.Equal(39, pooled.Count);
        Assert.All(pooled, static t => Assert.NotNull(t.GetCustomAttribute<EventDeclareAttribute>()));

        // None of the twelve is given back in between, so the pool must supply a different object
        // each time.
        var taken = Enumerable.Range(0, 12).Select(static _ => EventHPChange.Get()).ToList();
        Assert.Equal(12, taken.Distinct().Count());
    }

    [Fact]
    public void The_mediator_ignores_what_does_not_fit_the_listeners()
    {
        const MessageMediatType type = MessageMediatType.new_item_list_ret;
        MessageMediator.AddListener<int>(type, Count);
        // The first listener settles that this message carries an int. A listener without
        // arguments is refused, and sending nothing or a text reaches nobody.
        MessageMediator.AddListener(type, () => heard.Add("wrong"));
        MessageMediator.Dispatch(type);
        MessageMediator.Dispatch(type, "text");
        MessageMediator.Dispatch(type, 5);
        Assert.Equal(["5"], heard);

        // With its last listener gone, the message type is free for another form. Now the one
        // without arguments fits, and sending 5 is ignored.
        MessageMediator.RemoveListener<int>(type, Count);
        MessageMediator.AddListener(type, () => heard.Add("now it fits"));
        MessageMediator.Dispatch(type, 5);
        MessageMediator.Dispatch(type);
        MessageMediator.RemoveAllListener(type);
        MessageMediator.Dispatch(type);
        Assert.Equal(["5", "now it fits"], heard);
    }

    /// <summary>
    /// A named method, so that adding and removing refer to equal delegates; two separately written
    /// lambdas would not match.
    /// </summary>
    private void Hear(Evt_Reconected e) => heard.Add("heard");

    private void Count(int number) => heard.Add(number.ToString());
}
