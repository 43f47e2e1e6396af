/*
 * Checks the payment calculation of three currencies against a table. Each row writes the user's
 * balances to the data store, calls one function with a price, and compares whether the payment is
 * possible and what remains of each currency. A currency that the result leaves out counts as
 * unchanged.
 */
#include "dialog/purchase_dialogs.h"

#include "datastore/data_store_test.h"
#include "datastore/user_data_store.h"

namespace {

TEST_F(DataStoreTest, EachCurrencyPaysWhatItHas) {
  auto& user = GetDataStore<UserDataStore>();
  using namespace PaymentUtility;
  // Rubies go first, then free crystals, then paid ones: 100 takes 50 + 30 + 20 and leaves 80. A
  // shortfall shows as a negative paid balance: 200 leaves 100 - 120 = -20.
  const struct {
    Payment (*pay)(int);
    int price, rubies, free, paid;
    bool canPay;
    int rubiesAfter, freeAfter, paidAfter;
  } cases[] = {
      {CalcPaymentRuby, 40, 50, 30, 100, true, 10, 30, 100},    {CalcPaymentRuby, 60, 50, 30, 100, true, 0, 20, 100},
      {CalcPaymentRuby, 100, 50, 30, 100, true, 0, 0, 80},      {CalcPaymentRuby, 200, 50, 30, 100, false, 0, 0, -20},
      {CalcPaymentFreeCrystal, 130, 9, 30, 100, true, 9, 0, 0}, {CalcPaymentFreeCrystal, 131, 9, 30, 100, false, 9, 0, -1},
      {CalcPaymentPaidCrystal, 0, 9, 9, 0, true, 9, 9, 0}};
  for (auto& one : cases) {
    user.Ruby.Set(one.rubies);
    user.FreeCrystal.Set(one.free);
    user.Crystal.Set(one.paid);
    const Payment payment = one.pay(one.price);
    EXPECT_EQ(std::tuple(payment.CanPayment, payment.Ruby ? payment.Ruby->After : one.rubies,
                         payment.FreeCrystal ? payment.FreeCrystal->After : one.free, payment.PaidCrystal.After),
              std::tuple(one.canPay, one.rubiesAfter, one.freeAfter, one.paidAfter))
        << one.price;
  }
}

}  // namespace
